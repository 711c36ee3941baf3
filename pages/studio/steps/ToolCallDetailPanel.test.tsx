import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { FileReadParams } from '#contract/bridge/file.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { isFields } from '#pages/base/read-fields.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { loadTexts } from '#pages/base/translate.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { toolCallSamples, type ToolCallSample } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import { idleReducers } from '#testing/node-page.ts';
import { findStepView } from './step-views.ts';
import { ToolCallDetailPanel } from './ToolCallDetailPanel.tsx';

const failures = vi.fn();
const store = buildStore(idleReducers);

// On a busy machine the first load takes longer than anybody waits for a step.
const programs = import.meta.glob(['./views/*.tsx', '../../content/code/editor-runtime.ts']);
beforeAll(() => Promise.all(Object.values(programs).map((load) => load())));

beforeEach(() => {
  failures.mockClear();
  vi.spyOn(console, 'error').mockImplementation(failures);
  vi.stubGlobal('desktopPlatform', { serviceOrigin: location.origin });
  vi.stubGlobal('fileToolAPI', {
    read: ({ file_path: path, encoding }: FileReadParams) =>
      Promise.resolve({ success: true, content: encoding ? btoa(path) : path }),
  });
});

/** Calls with the same fields look the same, whatever the tool is called. */
const samples = [
  ...new Map(
    toolCallSamples(location.origin).map((sample) => [
      sample.call.tool_call_args + sample.call.tool_call_result_data,
      sample,
    ]),
  ).values(),
];

function open(call: ToolCallSample['call'], language: 'en' | 'zh-Hans' = 'en') {
  const data = readToolCall(call);
  if (!data) throw new Error('The record names no tool');
  const { container } = render(
    <Provider store={store}>
      <ChatIdProvider chatId={1} folder="/home/robin">
        <div style={{ display: 'flex', width: 432, height: 400 }}>
          <ToolCallDetailPanel data={data} language={language} isDefaultTab={false} />
        </div>
      </ChatIdProvider>
    </Provider>,
  );
  return container;
}

const attributesIn = (container: Element, ...names: readonly string[]) =>
  [...container.querySelectorAll('*')].flatMap((element) => names.map((name) => element.getAttribute(name) ?? ''));

test.each(samples)('$tool shows what it did', async ({ call, shows }) => {
  await findStepView(readToolCall(call)!)?.load();
  const container = open(call);
  expect(container.innerText).not.toContain('No data');
  const seen = () =>
    [container.textContent, ...attributesIn(container, 'src', 'alt')].join('\n').replaceAll('\u00A0', ' ');
  await expect.poll(seen).toContain(shows);
  expect(container.innerText).not.toContain('No data');
  expect(failures).not.toHaveBeenCalled();
});

test.each([
  [ToolCallStatus.Start, 'Loading...'],
  [ToolCallStatus.Finished, 'No data'],
])('a step that has nothing to show says so: status %s', async (tool_call_status, shown) => {
  const { call } = samples.find(({ tool }) => tool === 'Deploy')!;
  const container = open({ ...call, tool_call_status, tool_call_result_data: '' });
  await expect.poll(() => container.innerText).toContain(shown);
});

test.each([
  ['bash', '{"success":false,"error":"Command is not allowed by user"}', '用户未允许执行此命令'],
  ['Read', 'File path is not allowed by user', '用户未允许访问此文件路径'],
])('%s says in the language of the chat that the user has refused it', async (tool, result, shown) => {
  await loadTexts('zh');
  const call = { ...samples[0]!.call, tool_type: undefined, tool_call_name: tool, tool_call_args: '{}' };
  const container = open({ ...call, tool_call_result_data: result }, 'zh-Hans');
  await expect.poll(() => container.textContent).toContain(shown);
  expect(container.textContent).not.toContain('allowed');
});

test('a step whose view cannot be loaded shows at least what went in and out', async () => {
  const { call } = samples[0]!;
  const view = findStepView(readToolCall(call)!)!;
  vi.spyOn(view, 'get').mockReturnValue(undefined);
  vi.spyOn(view, 'load').mockResolvedValue(undefined);
  const container = open(call);
  // Of long texts only the lines in view are drawn.
  await expect.poll(() => container.textContent).toMatch(/Request.*"todos".*Response.*date/s);
  vi.restoreAllMocks();
});

const ODD_VALUES: readonly [kind: string, change: (value: unknown) => unknown][] = [
  ['scripts in place of addresses', (value) => (typeof value === 'string' ? 'javascript:alert(1)' : value)],
  ['numbers in place of texts', (value) => (typeof value === 'string' ? 7 : value)],
  ['numbers in place of lists', (value) => (Array.isArray(value) ? 7 : value)],
  ['lists of nothing', (value) => (Array.isArray(value) ? [null, 7, 'text', []] : value)],
];

function changeAll(value: unknown, change: (value: unknown) => unknown): unknown {
  const changed = change(value);
  if (changed !== value || !isFields(value)) return changed;
  if (Array.isArray(value)) return value.map((entry) => changeAll(entry, change));
  return Object.fromEntries(Object.entries(value).map(([name, entry]) => [name, changeAll(entry, change)]));
}

function damage(text: string, change: (value: unknown) => unknown): string {
  try {
    return JSON.stringify(changeAll(JSON.parse(text), change));
  } catch {
    return text;
  }
}

test.each(ODD_VALUES)('%s do no harm', async (_kind, change) => {
  for (const { call } of samples) {
    const container = open({
      ...call,
      tool_call_args: damage(call.tool_call_args, change),
      tool_call_result_data: damage(call.tool_call_result_data, change),
    });
    await expect.poll(() => container.querySelector('header')).toBeTruthy();
    await act(() => new Promise((resolve) => setTimeout(resolve)));
    expect(attributesIn(container, 'src', 'href').filter((address) => address.startsWith('javascript:'))).toEqual([]);
    expect(failures.mock.calls, call.tool_call_name).toEqual([]);
  }
});
