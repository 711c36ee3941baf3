import type { KeyboardEvent } from 'react';

const STEPS: Readonly<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

/**
 * Arrow keys in a row of which only one part is a tab stop: moves the focus to the next part that can be used, round
 * the ends, and clicks it.
 */
export function moveByArrowKey(event: KeyboardEvent<HTMLElement>, parts: string): void {
  const row = [...event.currentTarget.querySelectorAll<HTMLElement>(parts)];
  const usable = row.filter((part) => part.ariaDisabled !== 'true');
  const at = usable.findIndex((part) => part.contains(document.activeElement));
  const next = targetIndex(event.key, at, usable.length);
  if (next === undefined || at < 0) return;
  event.preventDefault();
  usable[next]?.focus();
  usable[next]?.click();
}

function targetIndex(key: string, at: number, count: number): number | undefined {
  if (key === 'Home') return 0;
  if (key === 'End') return count - 1;
  const step = STEPS[key];
  return step && (at + step + count) % count;
}
