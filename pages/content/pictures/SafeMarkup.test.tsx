import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import SafeMarkup from './SafeMarkup.tsx';

const PATH = '<path d="M0 0h4"></path>';
const drawings: [name: string, inside: string, left: string][] = [
  ['a script', `<script>alert(1)</script>${PATH}`, PATH],
  ['a handler', '<path d="M0 0h4" onclick="alert(1)"/>', PATH],
  ['a page inside', `<foreignObject><iframe src="https://a.example"></iframe></foreignObject>${PATH}`, PATH],
  ['a picture from elsewhere', `<image href="https://a.example/x.png"/>${PATH}`, PATH],
  ['a fill from elsewhere', '<path d="M0 0h4" fill="url(https://a.example/x.svg#a)"/>', PATH],
  [
    'a style that loads',
    `<style>@import "https://a.example"</style><path d="M0 0h4" style="fill: url(//a.example)"/>`,
    PATH,
  ],
  ['a fill of its own', '<path fill="url(#a)"/>', '<path fill="url(#a)"></path>'],
];
for (const [name, inside, left] of drawings) {
  test(`a drawing with ${name}`, () => {
    const { container } = render(<SafeMarkup isDrawing markup={`<svg>${inside}</svg>`} />);
    expect(container.querySelector('svg')?.innerHTML).toBe(left);
  });
}

test('a text keeps its form, and nothing that runs or asks', () => {
  const markup =
    '<b>New</b><img src="x" onerror="alert(1)"><form><input></form><a href="javascript:alert(1)">a</a><a href="https://a.example">b</a>';
  const { container } = render(<SafeMarkup markup={markup} />);
  expect(container.firstElementChild?.innerHTML).toBe(
    '<b>New</b><img src="x"><a>a</a><a href="https://a.example">b</a>',
  );
});
