import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useOpeningState } from './use-opening-state.ts';

test('what comes late for one opening of a dialog leaves the next as it is', () => {
  const { result, rerender } = renderHook((request: object) => useOpeningState(request, () => ''), {
    initialProps: {},
  });
  const [, setFormer] = result.current;
  rerender({});
  act(() => result.current[1]('typed'));
  act(() => setFormer('late'));
  expect(result.current[0]).toBe('typed');
});
