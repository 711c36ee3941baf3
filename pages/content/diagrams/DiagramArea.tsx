import { useEffect, useRef, type KeyboardEvent, type PointerEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { move, zoom, type DiagramPlace, type Point } from './diagram-place.ts';
import type { DiagramPicture } from './draw-diagram.ts';

interface DiagramAreaProps {
  readonly picture: DiagramPicture;
  readonly place: DiagramPlace;
  /** Whether it fills the window. */
  readonly isFull: boolean;
  readonly onChange: (change: (place: DiagramPlace) => DiagramPlace) => void;
}

const SCALE_PER_WHEEL_UNIT = 0.05;
const ARROW_STEP = 40;
const ARROWS: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: ARROW_STEP, y: 0 },
  ArrowRight: { x: -ARROW_STEP, y: 0 },
  ArrowUp: { x: 0, y: ARROW_STEP },
  ArrowDown: { x: 0, y: -ARROW_STEP },
};

const distance = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y);

/** A diagram that is moved by dragging or by arrow keys, and zoomed with Ctrl and the wheel or with two fingers. */
export function DiagramArea({ picture, place, isFull, onChange }: DiagramAreaProps) {
  const area = useRef<HTMLElement>(null);
  const pointers = useRef(new Map<number, Point>());

  const fromMiddle = ({ x, y }: Point): Point => {
    const box = area.current?.getBoundingClientRect() ?? new DOMRect();
    return { x: x - box.x - box.width / 2, y: y - box.y - box.height / 2 };
  };

  useEffect(() => {
    const element = area.current;
    const turn = (event: WheelEvent) => {
      if (!event.ctrlKey) return;
      event.preventDefault();
      const point = fromMiddle(event);
      onChange((now) => zoom(now, now.scale - SCALE_PER_WHEEL_UNIT * event.deltaY, point));
    };
    // React listens passively, and the page would zoom as well.
    element?.addEventListener('wheel', turn, { passive: false, capture: true });
    return () => element?.removeEventListener('wheel', turn, { capture: true });
  }, [onChange]);

  const press = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    pointers.current.set(event.pointerId, { x: event.clientX, y: event.clientY });
  };

  const drag = (event: PointerEvent) => {
    const before = pointers.current.get(event.pointerId);
    if (!before) return;
    const now = { x: event.clientX, y: event.clientY };
    const [other] = [...pointers.current].flatMap(([id, point]) => (id === event.pointerId ? [] : [point]));
    pointers.current.set(event.pointerId, now);
    const by = { x: now.x - before.x, y: now.y - before.y };
    if (!other) return onChange((last) => move(last, by));
    const growth = distance(now, other) / (distance(before, other) || 1);
    const middle = fromMiddle({ x: (now.x + other.x) / 2, y: (now.y + other.y) / 2 });
    onChange((last) => zoom(move(last, { x: by.x / 2, y: by.y / 2 }), last.scale * growth, middle));
  };

  const letGo = ({ pointerId }: PointerEvent) => void pointers.current.delete(pointerId);

  const pressKey = (event: KeyboardEvent) => {
    const by = ARROWS[event.key];
    if (!by || event.ctrlKey || event.metaKey || event.altKey) return;
    event.preventDefault();
    onChange((last) => move(last, by));
  };

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- moved by keys as well
    <figure
      ref={area}
      aria-label={t('mermaid_graph')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={0}
      className="mermaid-graph movable"
      onPointerDown={press}
      onPointerMove={drag}
      onPointerUp={letGo}
      onPointerCancel={letGo}
      onKeyDown={pressKey}
    >
      <img
        // To draw a large one holds up the typing elsewhere on the page, so that is done only for a closer look.
        {...(isFull || place.scale !== 1
          ? { src: picture.address }
          : { srcSet: `${picture.preview} ${devicePixelRatio}x` })}
        alt={picture.title ?? t('mermaid_graph')}
        draggable={false}
        style={{ transform: `translate(${place.x}px, ${place.y}px) scale(${place.scale})` }}
      />
    </figure>
  );
}
