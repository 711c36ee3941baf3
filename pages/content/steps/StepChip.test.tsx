import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { StepChip } from './StepChip.tsx';

test('the name of a file stays in view where its path is too long', () => {
  const path = '/home/robin/harbour/2027/tides/of the north/plan.md';
  const { getByTitle } = render(
    <div style={{ width: 260 }}>
      <StepChip icon="" title="Completed Write File" target={path} isPath />
    </div>,
  );
  const box = getByTitle(path);
  const name = new Range();
  const text = box.firstElementChild?.firstChild as Text;
  name.setStart(text, path.lastIndexOf('/'));
  name.setEnd(text, path.length);
  const [seen, whole] = [name.getBoundingClientRect(), box.getBoundingClientRect()];
  expect(seen.left).toBeGreaterThan(whole.left);
  expect(seen.right).toBeLessThanOrEqual(whole.right + 1);
});
