type KeyFrame = readonly [frame: number, percent: number];

const EASE = { i: { x: [0.67], y: [1] }, o: { x: [0.33], y: [0] } };

/** Size and opacity of each dot over the frames: they swell in turn, from left to right. */
const DOTS: readonly { readonly x: number; readonly frames: readonly KeyFrame[] }[] = [
  {
    x: 24,
    frames: [
      [0, 0],
      [8, 100],
      [14, 80],
      [20, 0],
    ],
  },
  {
    x: 60,
    frames: [
      [8, 0],
      [14, 100],
      [20, 80],
      [26, 0],
    ],
  },
  {
    x: 96,
    frames: [
      [14, 0],
      [20, 100],
      [26, 0],
    ],
  },
];

const fixed = (k: number | readonly number[]) => ({ a: 0, k });

function moving(frames: readonly KeyFrame[], value: (percent: number) => readonly number[]) {
  return { a: 1, k: frames.map(([t, percent]) => ({ ...EASE, t, s: value(percent) })) };
}

/** A Lottie record of three pulsing dots; `shade` is 0 for black and 1 for white. */
function pulsingDots(name: string, shade: 0 | 1) {
  const still = { p: fixed([0, 0]), a: fixed([0, 0]), s: fixed([100, 100]), r: fixed(0), o: fixed(100) };
  const shapes = [
    {
      ty: 'gr',
      it: [
        { ty: 'rc', d: 1, s: fixed([18, 18]), p: fixed([0, 0]), r: fixed(20) },
        { ty: 'fl', c: fixed([shade, shade, shade, 1]), o: fixed(100), r: 1 },
        { ty: 'tr', ...still },
      ],
    },
  ];
  const layers = DOTS.map(({ x, frames }, index) => ({
    ddd: 0,
    ind: index + 1,
    ty: 4,
    nm: `dot ${index + 1}`,
    sr: 1,
    ks: {
      o: moving(frames, (percent) => [percent]),
      r: fixed(0),
      p: fixed([x, 27, 0]),
      a: fixed([0, 0, 0]),
      s: moving(frames, (percent) => [Math.max(percent, 20), Math.max(percent, 20), 100]),
    },
    ao: 0,
    shapes,
    ip: 0,
    op: 35,
    st: 0,
    bm: 0,
  }));
  return { v: '5.12.1', fr: 25, ip: 0, op: 35, w: 120, h: 54, nm: name, ddd: 0, assets: [], layers };
}

export const PULSING_DOTS = { black: pulsingDots('black', 0), white: pulsingDots('white', 1) };
