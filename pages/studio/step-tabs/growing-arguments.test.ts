import { expect, test } from 'vitest';
import { GrowingArguments } from './growing-arguments.ts';

const call = (tool_call_args: string, tool_call_id = 'a') => ({ tool_call_id, tool_call_name: 'x', tool_call_args });

/** What is there after each character, without repetitions. */
function readAlong(json: string): unknown[] {
  const reader = new GrowingArguments();
  const states = Array.from({ length: json.length }, (_, end) => {
    const { args, isWhole } = reader.read(call(json.slice(0, end + 1))) ?? {};
    return args ? JSON.stringify({ args, isWhole }) : '';
  });
  return [...new Set(states)].filter(Boolean).map((state) => JSON.parse(state) as unknown);
}

test('a command or an edit is there when it is whole', () => {
  for (const args of [
    { command: 'rm -rf build', timeout: 9 },
    { file_path: 'a', old_string: 'b', new_string: 'c' },
  ])
    expect(readAlong(JSON.stringify(args))).toEqual([{ args, isWhole: true }]);
});

test('the text of a file is there as far as it has come, in whole characters', () => {
  const text = 'a\n"é"😀';
  const json = JSON.stringify({ path: 'a.md', file_text: text, is_new: true });
  for (const written of [json, json.replace('é', '\\u00e9').replace('😀', '\\ud83d\\ude00')]) {
    const states = readAlong(written);
    const texts = ['a', 'a\n', 'a\n"', 'a\n"é', 'a\n"é"', text];
    expect(states).toEqual([
      ...texts.map((file_text) => ({ args: { path: 'a.md', file_text }, isWhole: false })),
      { args: JSON.parse(json), isWhole: true },
    ]);
  }
});

test('of several files the last one grows', () => {
  const files = [
    { path: 'a', content: '1' },
    { path: 'b', content: '23' },
  ];
  const states = readAlong(JSON.stringify({ files }));
  expect(states.slice(0, -1)).toEqual([
    { args: { files: [files[0]] }, isWhole: false },
    { args: { files: [files[0], { path: 'b', content: '2' }] }, isWhole: false },
    { args: { files }, isWhole: false },
  ]);
});

test('another call begins anew, also with the same arguments, and what is no JSON shows nothing', () => {
  const reader = new GrowingArguments();
  const args = '{"command":"ls"}';
  expect(reader.read(call(args))?.isWhole).toBe(true);
  expect(reader.read(call('{"comm', 'b'))).toBeUndefined();
  expect(reader.read(call(args, 'b'))?.args).toEqual({ command: 'ls' });
  expect(reader.read(call('echo', 'c'))).toBeUndefined();
  expect(reader.read(call('echo 1', 'c'))).toBeUndefined();
});
