import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { toast } from '#pages/core/toast.ts';
import { Modal } from '../dialogs/Modal.tsx';
import { ThemeRoot } from './ThemeRoot.tsx';

const STYLES = `
  .window { -webkit-app-region: drag; }
  .text { height: 50px; overflow: auto; -webkit-app-region: no-drag; }
`;

/** Electron goes through the boxes of all elements, whatever covers or cuts them: the last one at a place decides. */
function movesWindow(x: number, y: number): boolean {
  const regions = [...document.querySelectorAll('body *')]
    .filter((element) => {
      const { left, top, right, bottom } = element.getBoundingClientRect();
      return left <= x && x < right && top <= y && y < bottom;
    })
    .map((element) => getComputedStyle(element).getPropertyValue('-webkit-app-region'));
  return regions.findLast((region) => region !== 'none') === 'drag';
}

test('a window is moved by its free places, also beside a text that was scrolled, but not through a dialog', () => {
  const container = document.body.appendChild(document.createElement('div'));
  container.id = 'root';
  const draw = (open: boolean) => (
    <ThemeRoot>
      <style>{STYLES}</style>
      <div className="window">
        <div style={{ height: 50 }} />
        <div className="text">
          <div style={{ height: 500 }} />
        </div>
      </div>
      <Modal open={open} />
    </ThemeRoot>
  );
  const { rerender } = render(draw(false), { container });
  document.querySelector('.text')!.scrollTop = 400;
  expect([movesWindow(10, 25), movesWindow(10, 75)]).toEqual([true, false]);
  rerender(draw(true));
  expect(movesWindow(10, 25)).toBe(false);
});

test('a notice takes clicks, and the window can be moved beside it', () => {
  document.body.innerHTML = `<div id="root"><style>${STYLES}</style><div class="window" style="height: 100px"></div></div>`;
  toast.loading('Exporting…');
  const { x, y } = document.querySelector('[role=status] > *')!.getBoundingClientRect();
  expect([movesWindow(x - 10, y + 10), movesWindow(x + 10, y + 10)]).toEqual([true, false]);
  toast.clear();
});
