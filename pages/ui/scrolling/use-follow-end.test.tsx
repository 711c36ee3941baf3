import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFollowEnd } from './use-follow-end.ts';

function Growing({ height }: { readonly height: number }) {
  const growing = useFollowEnd(true);
  return (
    <div data-testid="box" style={{ height: 100, overflow: 'auto' }}>
      <div ref={growing} style={{ height }} />
    </div>
  );
}

test('the end stays in view until the user scrolls up, and again once they are back there', async () => {
  const { getByTestId, rerender } = render(<Growing height={50} />);
  const box = getByTestId('box');
  const grow = async (height: number, top: number) => {
    rerender(<Growing height={height} />);
    await expect.poll(() => box.scrollTop).toBe(top);
  };
  const scroll = async (top: number) => {
    const scrolled = new Promise((resolve) => box.addEventListener('scroll', resolve, { once: true }));
    box.scrollTop = top;
    await scrolled;
  };
  await grow(300, 200);
  await grow(500, 400);
  await scroll(150);
  await grow(700, 150);
  await scroll(600);
  await grow(900, 800);
});
