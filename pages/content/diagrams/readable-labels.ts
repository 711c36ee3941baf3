const LEAST_CONTRAST = 4.5;
const SHAPES = 'rect, polygon, path, circle, ellipse';
const LABELS = 'text, tspan, foreignObject *';
/** Where it is looked what lies behind a label, which can reach out of its shape. */
const SPOTS = [0.1, 0.3, 0.5, 0.7, 0.9];

/** A colour, and how opaque it lies on those before it. */
type Layer = readonly [colour: string, opacity: number];

/** Diagrams choose colours for their shapes, the library those of the words on them: what can't be read turns black or white. */
export function makeLabelsReadable(svg: SVGSVGElement, ground: string): void {
  const shapes = [...svg.querySelectorAll<SVGGeometryElement>(SHAPES)].map(
    (shape) => [shape, shape.getBoundingClientRect()] as const,
  );
  const shapesAt = (spot: DOMPoint, label: Element): Layer[] =>
    shapes.flatMap(([shape, box]) => {
      if (!holds(box, spot) || !(shape.compareDocumentPosition(label) & Node.DOCUMENT_POSITION_FOLLOWING)) return [];
      if (!shape.isPointInFill(spot.matrixTransform(shape.getScreenCTM()?.inverse()))) return [];
      const { fill, fillOpacity } = getComputedStyle(shape);
      return [[fill, Number(fillOpacity) * opacityOf(shape)]];
    });

  for (const label of svg.querySelectorAll<SVGElement | HTMLElement>(LABELS)) {
    const hasWords = [...label.childNodes].some((node) => node instanceof Text && node.data.trim());
    if (!hasWords) continue;
    const { x, y, width, height } = label.getBoundingClientRect();
    const boxes = boxesAround(label);
    const grounds = SPOTS.map((part) => {
      const spot = new DOMPoint(x + width * part, y + height / 2);
      return [[ground, 1], ...shapesAt(spot, label), ...boxes] satisfies Layer[];
    });
    const opacity = opacityOf(label);
    const legibility = (colour: string) =>
      grounds.reduce((sum, behind) => {
        const [one, other] = [lightness(behind), lightness([...behind, [colour, opacity]])];
        return sum + Math.min(LEAST_CONTRAST, (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05));
      }, 0);
    const property = label instanceof SVGElement ? 'fill' : 'color';
    const written = getComputedStyle(label)[property];
    const [best = written] = [written, '#000', '#fff'].toSorted((a, b) => legibility(b) - legibility(a));
    if (best !== written) label.style.setProperty(property, best, 'important');
  }
}

const holds = ({ left, right, top, bottom }: DOMRect, { x, y }: DOMPoint) =>
  left < right && left <= x && x <= right && top <= y && y <= bottom;

/** The grounds of a label that is written in HTML, the outermost first. */
function boxesAround(label: Element): Layer[] {
  const layers: Layer[] = [];
  for (let box: Element | null = label; box instanceof HTMLElement; box = box.parentElement)
    layers.unshift([getComputedStyle(box).backgroundColor, opacityOf(box)]);
  return layers;
}

function opacityOf(element: Element): number {
  let opacity = 1;
  for (let part: Element | null = element; part && part !== document.body; part = part.parentElement)
    opacity *= Number(getComputedStyle(part).opacity);
  return opacity;
}

const canvas = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true });
const known = new Map<string, number>();

/** How light colours are that lie above each other, from 0 to 1. */
function lightness(layers: readonly Layer[]): number {
  const key = layers.join(' ');
  const before = known.get(key);
  if (before !== undefined || !canvas) return before ?? 0;
  for (const [colour, opacity] of layers) {
    // Patterns and gradients are no colour.
    if (colour === 'none' || colour.startsWith('url')) continue;
    canvas.globalAlpha = opacity;
    canvas.fillStyle = colour;
    canvas.fillRect(0, 0, 1, 1);
  }
  const [red = 0, green = 0, blue = 0] = [...canvas.getImageData(0, 0, 1, 1).data].map((part) => {
    const value = part / 255;
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  });
  const light = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  known.set(key, light);
  return light;
}
