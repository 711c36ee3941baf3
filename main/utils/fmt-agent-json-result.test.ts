import { expect, test } from 'vitest';
import { fmtAgentJSONResult } from './fmt-agent-json-result.ts';

const point = { x: 0.5, y: 0.5 };
const cases: [value: unknown, isObject: boolean, data: unknown][] = [
  [point, true, point],
  [JSON.stringify(point), true, point],
  ['[1]', true, [1]],
  ['7', false, '7'],
  ['null', false, 'null'],
  ['{"x":', false, '{"x":'],
];
for (const [value, isObject, data] of cases) {
  test(JSON.stringify(value), () => expect(fmtAgentJSONResult(value)).toEqual({ isObject, data, original: value }));
}
