import { expect, test } from 'vitest';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { codeOfElement } from './code-of-element.ts';
import { placeBeside } from './place-beside.ts';

const element = (attributes: Record<string, string>) => ({ attributes }) as PickedElement;
const place = { 'data-component-path': 'src/Header', 'data-component-line': '12' };

test.each([
  [{ ...place, class: 'title big' }, '/workspace/shop/dist', 'shop/src/Header', 'title'],
  [{ ...place, 'data-component-name': 'Header' }, '/workspace/dist', 'src/Header', '<Header'],
  [place, undefined, 'src/Header', ''],
])('the code of an element is found beside the built site: %j in %s', (attributes, folder, filePath, matchText) => {
  expect(codeOfElement(element(attributes), folder)).toEqual({ filePath, lineNumber: 12, matchText });
});

test('without notes there is no code to go to', () => {
  expect(codeOfElement(element({ class: 'title' }), '/workspace/shop/dist')).toBeUndefined();
});

const box = { width: 356, height: 80 };
test.each([
  ['below the top of its element', { left: 50, top: 50 }, { left: 60, top: 150 }],
  ['within the right edge', { left: 700, top: 50 }, { left: 434, top: 150 }],
  ['above an element at the bottom', { left: 50, top: 550 }, { left: 60, top: 442 }],
  ['within the bottom edge', { left: 50, top: 900 }, { left: 60, top: 510 }],
  ['within the left edge', { left: -80, top: -300 }, { left: 10, top: 10 }],
])('the box stands %s', (_name, at, expected) => {
  expect(placeBeside(at, box, { width: 800, height: 600 })).toEqual(expected);
});
