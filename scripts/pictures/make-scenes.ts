/**
 * Writes the two animated scenes of the browser agent as Lottie files (`npx node scripts/pictures/make-scenes.ts`). Both are
 * see-through and keep to one blue, so they suit light and dark grounds.
 */
import { mkdirSync, writeFileSync } from 'node:fs';

const FRAMES_PER_SECOND = 30;
const BLUE = [0.24, 0.68, 1, 1];

type Value = number | readonly number[];
const still = (value: Value) => ({ a: 0, k: value });

/** Moves through the values in equal steps of time; `ease` slows down at each of them. */
function moving(frames: number, values: readonly number[], ease = true) {
  const [slowIn, slowOut] = ease ? [0.6, 0.4] : [1, 0];
  return {
    a: 1,
    k: values.map((value, index) => ({
      t: (frames * index) / (values.length - 1),
      s: [value],
      i: { x: [slowIn], y: [1] },
      o: { x: [slowOut], y: [0] },
    })),
  };
}

type Property = ReturnType<typeof still> | ReturnType<typeof moving>;

interface Look {
  readonly position: readonly [x: number, y: number];
  readonly turn?: Property;
  readonly opacity?: Property;
}

const place = ({ position, turn = still(0), opacity = still(100) }: Look) => ({
  p: still(position),
  a: still([0, 0]),
  s: still([100, 100]),
  r: turn,
  o: opacity,
});

const layer = (frames: number, look: Look, shapes: readonly object[]) => ({
  ty: 4,
  ks: place(look),
  shapes: [{ ty: 'gr', it: [...shapes, { ty: 'tr', ...place({ position: [0, 0] }) }] }],
  ip: 0,
  op: frames,
  st: 0,
});

const line = (width: number, opacity: number) => ({
  ty: 'st',
  c: still(BLUE),
  o: still(opacity),
  w: still(width),
  lc: 2,
  lj: 2,
});
const fill = (opacity: number) => ({ ty: 'fl', c: still(BLUE), o: still(opacity) });
const circle = (radius: number, position: readonly [x: number, y: number] = [0, 0]) => ({
  ty: 'el',
  p: still(position),
  s: still([2 * radius, 2 * radius]),
});

function write(name: string, width: number, height: number, frames: number, layers: readonly object[]) {
  const numbered = layers.map((content, index) => ({ ind: index + 1, ...content }));
  const scene = {
    v: '5.7.0',
    fr: FRAMES_PER_SECOND,
    ip: 0,
    op: frames,
    w: width,
    h: height,
    assets: [],
    layers: numbered,
  };
  mkdirSync('assets/json', { recursive: true });
  writeFileSync(`assets/json/${name}.json`, JSON.stringify(scene));
}

/** Satellites that pass over the start page on wide rings around a centre far below it. */
function homepage() {
  const frames = 24 * FRAMES_PER_SECOND;
  const centre = [400, 640] as const;
  const rings = [470, 530, 590].flatMap((radius, index) => {
    const direction = index === 1 ? -1 : 1;
    const satellites = [0, 45, 90, 135, 180, 225, 270, 315].map((angle) => {
      const turned = ((angle + 15 * index) * Math.PI) / 180;
      return circle(5 - index, [Math.round(radius * Math.cos(turned)), Math.round(radius * Math.sin(turned))]);
    });
    return [
      layer(frames, { position: centre, turn: moving(frames, [0, 90 * direction], false) }, [...satellites, fill(80)]),
      layer(frames, { position: centre }, [circle(radius), line(1.5, 26 - 6 * index)]),
    ];
  });
  write('web_automation_homepage', 800, 220, frames, rings);
}

/** A breathing rim around the page that the agent works on; the middle stays clear. */
function working() {
  const frames = 4 * FRAMES_PER_SECOND;
  const rim = { ty: 'rc', p: still([0, 0]), s: still([1440, 900]), r: still(0) };
  const breath = moving(frames, [55, 100, 55]);
  // Many faint lines upon each other make a soft edge.
  const glow = Array.from({ length: 20 }, (_, index) => line(5 * (index + 1), 3));
  write('web_automation_working', 1440, 900, frames, [
    layer(frames, { position: [720, 450], opacity: breath }, [rim, line(4, 80), ...glow]),
  ]);
}

homepage();
working();
