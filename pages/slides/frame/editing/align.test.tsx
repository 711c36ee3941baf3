import { afterEach, expect, test } from 'vitest';
import { setAlign } from './align.ts';

afterEach(() => document.body.replaceChildren());

/** Each is 600 px wide, and what is to be aligned is the `b`. */
const LAYOUTS: readonly (readonly [name: string, html: string])[] = [
  ['a paragraph', '<b style="display: block">Tide</b>'],
  ['a word in a paragraph', '<p>High <b>tide</b></p>'],
  [
    'a heading beside its icon',
    '<div style="display: flex; gap: 9px"><i>o</i><b style="border: 0 solid">Tide</b></div>',
  ],
  ['a number in a circle', '<div style="display: flex; justify-content: center"><b>2</b></div>'],
  [
    'a title in a column',
    '<div style="display: flex; flex-direction: column; align-items: center"><b>Tide</b>of</div>',
  ],
  ['words of a flexible box', '<b style="display: flex; justify-content: center">Tide</b>'],
  ['a cell of a grid', '<div style="display: grid; place-items: center"><b>Tide</b></div>'],
  ['a badge above a heading', '<div><b style="display: inline-block; background: red">New</b><h3>Tide</h3></div>'],
];

test.each(LAYOUTS)('%s gets to the side that is chosen', (_name, html) => {
  document.body.innerHTML = `<div style="position: absolute; left: 0; width: 600px; text-align: center">${html}</div>`;
  const element = document.querySelector('b') as HTMLElement;
  const words = document.createRange();
  words.selectNodeContents(element);
  const placeOn = (side: string) => {
    expect(setAlign(element, side)).toBe(true);
    expect(getComputedStyle(element).textAlign).toBe(side);
    const { left, right } = words.getBoundingClientRect();
    return [left, right] as const;
  };
  const [, right] = placeOn('right');
  expect(right).toBeCloseTo(600, 0);
  const [centre] = placeOn('center');
  expect(centre).toBeGreaterThan(200);
  expect(centre).toBeLessThan(350);
  expect(placeOn('left')[0]).toBeLessThan(50);
});
