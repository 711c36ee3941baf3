import type { BrowserActionParams, BrowserBounds, Point } from '#contract/bridge/browser.ts';
import { fmtAgentJSONResult } from '#main/utils/fmt-agent-json-result.ts';

// The agent is a language model: what it sends may also be the text of what was meant.

export const readInteger = (value: unknown): number =>
  (typeof value === 'number' ? value : parseInt(String(value), 10)) || 0;

/** A point of the view in pixels, from one between 0 and 1. */
export function readPoint({ normalized_position: value }: BrowserActionParams, size: BrowserBounds): Point | undefined {
  const { x, y } = (fmtAgentJSONResult(value).data ?? {}) as Partial<Point>;
  if (typeof x !== 'number' || typeof y !== 'number') return undefined;
  return { x: Math.round(x * size.width), y: Math.round(y * size.height) };
}

/** A list, its JSON text, or the text of one modifier. */
export function readModifiers(value: unknown): unknown[] {
  if (Array.isArray(value)) return value;
  if (typeof value !== 'string' || !value) return [];
  const { data } = fmtAgentJSONResult(value);
  return Array.isArray(data) ? data : [value];
}
