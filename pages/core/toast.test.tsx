import { afterEach, expect, test, vi } from 'vitest';
import { toast } from './toast.ts';

const shown = () => document.querySelector('[role=status]')?.textContent;

afterEach(() => {
  toast.clear();
  vi.useRealTimers();
});

test('the latest notice stands alone and goes after its time', () => {
  vi.useFakeTimers();
  toast.loading('Exporting…');
  toast.success('   ');
  expect(shown()).toBe('Exporting…');
  toast.success('Exported');
  expect(shown()).toBe('Exported');
  vi.advanceTimersByTime(2900);
  expect(shown()).toBe('Exported');
  vi.advanceTimersByTime(200);
  expect(shown()).toBe('');
});

test('a text of the service is shown as text', () => {
  toast.error('<img src=x onerror=alert(1)> <b>refused</b>');
  expect(shown()).toBe('<img src=x onerror=alert(1)> <b>refused</b>');
  expect(document.querySelector('[role=status] img, [role=status] b')).toBeNull();
});

test('a long word stays inside the notice', () => {
  toast.warning('a'.repeat(300));
  const notice = document.querySelector('[role=status] > *');
  expect(notice?.scrollWidth).toBeLessThanOrEqual(notice?.clientWidth ?? 0);
});
