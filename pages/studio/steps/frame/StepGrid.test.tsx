import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Activity } from 'react';
import { expect, test } from 'vitest';
import { StepGrid } from './StepGrid.tsx';

const grid = (mode: 'visible' | 'hidden' = 'visible') => (
  <>
    <input aria-label="Message" />
    <Activity mode={mode}>
      <StepGrid count={3}>{(place, isLarge) => `${isLarge ? 'Large' : 'Small'} ${place}`}</StepGrid>
    </Activity>
  </>
);

test('the arrow keys page through the pictures, but not while they move something else or nobody sees them', async () => {
  const { rerender } = render(grid());
  await userEvent.click(screen.getByText(/Small 1/));
  screen.getByText('Large 1');
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}');
  screen.getByText('Large 2');
  expect(screen.getByRole('button', { name: 'Next image' }).ariaDisabled).toBe('true');

  await userEvent.type(screen.getByLabelText('Message'), 'ab{ArrowLeft}{ArrowLeft}');
  screen.getByText('Large 2');

  await userEvent.click(screen.getByRole('button', { name: 'Minimize' }));
  screen.getByText(/Small 1/);
  rerender(grid('hidden'));
  await userEvent.click(document.body);
  await userEvent.keyboard('{ArrowRight}');
  rerender(grid());
  screen.getByText(/Small 1/);
  await userEvent.keyboard('{ArrowRight}');
  screen.getByText('Large 0');
});
