import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useHeldElsewhere } from './use-held-elsewhere.ts';

test('nothing can be typed between the end of the work elsewhere and the text that came of it', async () => {
  const elsewhere = document.createElement('iframe');
  document.body.append(elsewhere);
  const { promise: work, resolve: endWork } = Promise.withResolvers<void>();
  await new Promise<void>((held) => {
    void elsewhere.contentWindow?.navigator.locks.request('plan.txt', () => {
      held();
      return work;
    });
  });
  const openAnew = vi.fn<() => void>();
  const { result } = renderHook(() => useHeldElsewhere('plan.txt', openAnew));
  await expect.poll(() => result.current).toBe(true);
  endWork();
  await expect.poll(() => openAnew.mock.calls).toHaveLength(1);
  expect(result.current).toBe(true);
  elsewhere.remove();
});
