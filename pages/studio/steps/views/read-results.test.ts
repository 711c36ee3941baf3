import { expect, test } from 'vitest';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { readFileText } from './file-results.ts';
import { readExtractions } from './found-entries.ts';
import { readProcessedImages } from './processed-images.ts';

test.each([
  ['a fenced file', {}, '```python\nx = 1\n```', 'x = 1'],
  ['a file that only begins with a fence', {}, '```js\na\n```\nText', '```js\na\n```\nText'],
  ['two fenced blocks', {}, '```js\na\n```\n\n```js\nb\n```', '```js\na\n```\n\n```js\nb\n```'],
  ['numbered lines', {}, 'Contents of a.py:\n1:if x:\n2:    y = 1', 'if x:\n    y = 1'],
  ['lines that the local tool numbered', { with_line_numbers: true }, '9|if x:\n10|  3|4', 'if x:\n  3|4'],
])('%s shows as it is', (_name, args, content, text) => {
  const data = readToolCall({
    tool_call_id: '1',
    tool_call_name: 'read_file',
    tool_type: ToolType.ReadFile,
    tool_call_status: ToolCallStatus.Finished,
    tool_call_args: JSON.stringify(args),
    tool_call_result_data: JSON.stringify({ content }),
  });
  expect(data && readFileText(data)).toBe(text);
});

test('each picture stands beside the request that it was made for', () => {
  const [first, second, third] = ['first', 'second', 'third'].map((output_url) => ({ output_url }));
  const outcomes = (requests: object[], success: object[], failed: object[] = []) =>
    readProcessedImages({ requests }, { success, failed }).map((image) => image.success?.output_url);

  const failure = { output_file: '1.png' };
  const made = { output_file: '2.png', ...second };
  expect(outcomes([{ output_file: '1.png' }, { output_file: '2.png' }], [made], [failure])).toEqual([
    undefined,
    'second',
  ]);
  expect(outcomes([{}, { output_file: '2.png' }], [made])).toEqual([undefined, 'second']);
  const byInput = [
    { input_source: 'b', ...second },
    { input_source: 'a', ...first },
  ];
  expect(outcomes([{ input_files: ['a'] }, { input_urls: ['b'] }], byInput)).toEqual(['first', 'second']);
  expect(outcomes([{}, {}, {}], [first ?? {}, second ?? {}, third ?? {}])).toEqual(['first', 'second', 'third']);
});

test('what was read on a website is found inside its fence, and without one', () => {
  const fenced = { content: 'Here:\n```JSON\n{"extracted_information": "High tide"}\n```' };
  const extraction_results = { a: JSON.stringify(fenced), b: { content: 'Plain' }, c: 'No JSON' };
  expect(readExtractions({ extraction_results })).toEqual([
    ['a', 'High tide'],
    ['b', 'Plain'],
    ['c', 'No JSON'],
  ]);
});
