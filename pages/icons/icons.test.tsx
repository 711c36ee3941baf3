import { render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { expect, test } from 'vitest';

import { LetterAvatarIcon } from './connector-icons.tsx';
import { getFileTypeIcon } from './file-type-icons.tsx';

type Drawing = ComponentType<Record<string, unknown>>;

const files = import.meta.glob<Record<string, unknown>>(
  ['./*-icons.tsx', './*-logos.tsx', './*-pictures.tsx', './*Art.tsx'],
  {
    eager: true,
  },
);
const drawings = Object.values(files)
  .flatMap((exported) => Object.entries(exported))
  .filter(([name, value]) => /^[A-Z]\w*(?:Icon|Picture|Art)$/.test(name) && typeof value === 'function')
  .filter(([name]) => name !== 'LetterAvatarIcon') as [name: string, Drawing: Drawing][];

/** The flags that choose a second drawing. */
const flags = { checked: true, expanded: true, isExpanded: true, isVisible: true, pined: true };

/** How far a shape with its line reaches over the edge of the picture, in pixels. */
function overhang(shape: SVGGraphicsElement, root: DOMRect) {
  const { strokeWidth, stroke } = getComputedStyle(shape);
  const line = stroke === 'none' ? 0 : (Number.parseFloat(strokeWidth) * (shape.getScreenCTM()?.a ?? 1)) / 2;
  const box = shape.getBoundingClientRect();
  return Math.max(root.left - box.left, root.top - box.top, box.right - root.right, box.bottom - root.bottom) + line;
}

test('every icon lies whole within its box and is hidden from screen readers', () => {
  const faults: string[] = [];
  for (const [name, Drawn] of drawings) {
    for (const properties of [{}, flags]) {
      const { container, unmount } = render(<Drawn {...properties} />);
      const picture = container.querySelector('svg')!;
      const root = picture.getBoundingClientRect();
      if (picture.getAttribute('aria-hidden') !== 'true') faults.push(`${name} is read aloud`);
      for (const shape of picture.querySelectorAll<SVGGraphicsElement>('path')) {
        const clipped = shape.closest('[clip-path], clipPath');
        if (!clipped && overhang(shape, root) > 0.25) faults.push(`${name}: ${overhang(shape, root).toFixed(2)} px`);
      }
      unmount();
    }
  }
  expect(drawings.length).toBeGreaterThan(150);
  expect(faults).toEqual([]);
});

test('pictures shown side by side do not share the ids of their shadows and gradients', () => {
  const { container } = render(
    <>
      {drawings.map(([name, Drawn]) => (
        <Drawn key={name} />
      ))}
    </>,
  );
  const ids = [...container.querySelectorAll('[id]')].map(({ id }) => id);
  expect(ids.length).toBeGreaterThan(10);
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
});

const tiles: [width: number, letter: string, corner: string][] = [
  [16, '10px', '3px'],
  [20, '13px', '4px'],
  [32, '20px', '6px'],
  [40, '25px', '8px'],
];
for (const [width, letter, corner] of tiles) {
  test(`letter tile of ${width} px: letter ${letter}, corners ${corner}`, () => {
    const { container } = render(<LetterAvatarIcon char="a" width={width} height={20} />);
    const { fontSize, borderRadius } = getComputedStyle(container.firstElementChild!);
    expect([fontSize, borderRadius]).toEqual([letter, corner]);
  });
}

test('a kind of file is told apart by its colour or by its glyph', () => {
  const plain = getFileTypeIcon('txt');
  expect(getFileTypeIcon('pdf')).toEqual({ icon: plain.icon, color: '#FE3666' });
  expect(getFileTypeIcon('json')).toEqual(getFileTypeIcon('code'));
  expect(getFileTypeIcon('json').icon.type).not.toBe(plain.icon.type);
  expect(getFileTypeIcon('PDF')).toEqual(plain);
});
