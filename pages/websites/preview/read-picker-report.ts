import { z } from 'zod/mini';
import type { PickerReport } from '#contract/frames/element-picker.ts';

const side = z.number();
const pickedElement = z.object({
  tagName: z.string(),
  rect: z.object({
    left: side,
    top: side,
    right: side,
    bottom: side,
    width: side,
    height: side,
    x: side,
    y: side,
  }),
  selector: z.string(),
  text: z.string(),
  attributes: z.record(z.string(), z.string()),
  url: z.string(),
  path: z.string(),
  timestamp: z.number(),
});

const report: z.ZodMiniType<PickerReport> = z.discriminatedUnion('type', [
  z.object({
    type: z.literal('iframe-highlight-ready'),
    data: z.object({ url: z.string(), userAgent: z.string(), timestamp: z.number() }),
  }),
  z.object({ type: z.literal('iframe-element-hover'), data: z.nullable(pickedElement) }),
  z.object({ type: z.literal('iframe-element-click'), data: pickedElement }),
  z.object({ type: z.literal('iframe-highlight-status'), enabled: z.boolean() }),
]);

/** What a site says about its elements. Anything else that it says is nothing to us. */
export const readPickerReport = (data: unknown): PickerReport | undefined => report.safeParse(data).data;
