import type { Bounds } from '#contract/bridge/tabs.ts';
import { mustBe } from './must-be.ts';

/** The views take whole pixels only. */
export function readBounds(bounds: Bounds): Bounds {
  mustBe('record', { bounds });
  const { x, y, width, height } = bounds;
  mustBe('number', { x, y, width, height });
  return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
}
