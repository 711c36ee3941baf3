import { expect, test } from 'vitest';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { toolCallSamples } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import { findStepView } from './step-views.ts';

test('the sample of each tool finds a view of its own, under its name and under its type', () => {
  const generic = toolCallSamples('').filter(({ call }) => {
    const data = readToolCall(call);
    return !data || !findStepView(data);
  });
  expect(generic.map(({ tool }) => tool)).toEqual([]);
});
