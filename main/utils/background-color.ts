import { nativeTheme, type WebContents } from 'electron';

interface Place {
  setBackgroundColor: (color: string) => void;
}
const places = new Set<Place>();

const paint = (place: Place) => place.setBackgroundColor(nativeTheme.shouldUseDarkColors ? '#1a1a1a' : '#ffffff');

/** What a window or a view shows where its page has not painted yet: the theme's own background, so nothing flashes. */
export function paintBackground(place: Place, page: WebContents) {
  places.add(place);
  page.once('destroyed', () => places.delete(place));
  paint(place);
}

export const repaintBackgrounds = () => places.forEach(paint);
