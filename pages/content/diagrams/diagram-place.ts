export interface Point {
  readonly x: number;
  readonly y: number;
}

/** How a diagram lies in its area: how large, and how far from the middle. */
export interface DiagramPlace extends Point {
  readonly scale: number;
}

export const IN_THE_MIDDLE: DiagramPlace = { scale: 1, x: 0, y: 0 };
const SMALLEST = 0.4;
const LARGEST = 3;

export const move = (place: DiagramPlace, by: Point): DiagramPlace => ({
  ...place,
  x: place.x + by.x,
  y: place.y + by.y,
});

/** What lies under the point, counted from the middle of the area, stays there. */
export function zoom(place: DiagramPlace, wanted: number, point: Point = place): DiagramPlace {
  const scale = Math.min(Math.max(wanted, SMALLEST), LARGEST);
  const share = 1 - scale / place.scale;
  return { scale, x: place.x + share * (point.x - place.x), y: place.y + share * (point.y - place.y) };
}
