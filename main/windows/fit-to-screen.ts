import { type BrowserWindow, type Display, type Rectangle, screen } from 'electron';

export interface WindowPlace extends Partial<Rectangle> {
  readonly width: number;
  readonly height: number;
  readonly minWidth?: number;
  readonly minHeight?: number;
  readonly frame?: boolean;
}

/** On Linux the window manager draws its title bar above the height that we ask for. */
const titleBarOf = ({ frame = true }: WindowPlace) => (frame && process.platform === 'linux' ? 40 : 0);
const within = (start: number, end: number, value = Math.round((start + end) / 2)) =>
  Math.max(start, Math.min(value, end));

/** The place that a window is meant to have, or the middle, as far as the screen has room for it. */
export function fitToScreen(wanted: WindowPlace, { workArea }: Display = screen.getPrimaryDisplay()) {
  const room = { ...workArea, height: workArea.height - titleBarOf(wanted) };
  const width = Math.min(wanted.width, room.width);
  const height = Math.min(wanted.height, room.height);
  return {
    x: within(room.x, room.x + room.width - width, wanted.x),
    y: within(room.y, room.y + room.height - height, wanted.y),
    width,
    height,
    minWidth: Math.min(wanted.minWidth ?? 0, room.width),
    minHeight: Math.min(wanted.minHeight ?? 0, room.height),
  };
}

/** Keeps a window within reach when its screen changes or goes. */
export function followScreens(window: BrowserWindow, wanted: WindowPlace) {
  const fit = () => {
    const bounds = window.getBounds();
    const place = fitToScreen({ ...wanted, ...bounds }, screen.getDisplayMatching(bounds));
    const { minWidth, minHeight, ...fitted } = place;
    window.setMinimumSize(minWidth, minHeight);
    if (!window.isMaximized() && !window.isFullScreen()) window.setBounds(fitted);
  };
  screen.on('display-metrics-changed', fit);
  screen.on('display-removed', fit);
  window.once('closed', () => {
    screen.off('display-metrics-changed', fit);
    screen.off('display-removed', fit);
  });
}
