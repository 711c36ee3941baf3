import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PickerCommand, PickerReport } from '#contract/frames/element-picker.ts';
import { PICKER_SCRIPT } from '#inject/element-picker/picker-script.ts';

let frame: HTMLIFrameElement;
let reports: PickerReport[];
const hear = ({ source, data }: MessageEvent) => {
  if (source === frame.contentWindow) reports.push(data as PickerReport);
};

/** All of one kind: the real pointer may rest above the frame, which is told, too. */
const told = <Type extends PickerReport['type']>(type: Type) =>
  reports.filter((report): report is Extract<PickerReport, { type: Type }> => report.type === type);

/** The script stands in the head: there is no body yet when it starts. */
async function open(body: string): Promise<Document> {
  frame.srcdoc = `<!doctype html><html><head><script>${PICKER_SCRIPT}${PICKER_SCRIPT}</script></head><body>${body}</body></html>`;
  document.body.append(frame);
  await expect.poll(() => told('iframe-highlight-ready')).toHaveLength(1);
  return frame.contentDocument as Document;
}

beforeEach(() => {
  frame = document.createElement('iframe');
  reports = [];
  addEventListener('message', hear);
});
afterEach(() => {
  removeEventListener('message', hear);
  frame.remove();
});

async function click(page: Document, selector: string) {
  const known = told('iframe-element-click').length;
  page.querySelector<HTMLElement>(selector)?.click();
  await expect.poll(() => told('iframe-element-click')).toHaveLength(known + 1);
  return told('iframe-element-click')[known] as Extract<PickerReport, { type: 'iframe-element-click' }>;
}

const tell = (command: PickerCommand) => frame.contentWindow?.postMessage(command, '*');

test.each([
  ['a unique id ends the path, whatever it is', '<p id="1a:b"><b>Tide</b></p>', 'b', '#\\31 a\\:b > b:nth-child(1)'],
  [
    'an id that two elements share does not',
    '<i id="a"></i><p id="a" class="js-x md:big">Tide</p>',
    'p',
    'html > body:nth-child(2) > p.md\\:big:nth-child(2)',
  ],
])('%s', async (_name, body, selector, path) => {
  const page = await open(body);
  const { data } = await click(page, selector);
  expect(data.selector).toBe(path);
  expect(page.querySelector(data.selector)).toBe(page.querySelector(selector));
});

test('what is typed is told, but no password', async () => {
  const page = await open('<input value="Ada"><input type="password" value="secret" placeholder="Password">');
  expect((await click(page, 'input')).data.text).toBe('Ada');
  const { data } = await click(page, '[type=password]');
  expect(data.text).toBe('Password');
  expect(JSON.stringify(data)).not.toContain('secret');
});

test('while the picker is off, the site works as usual', async () => {
  const page = await open(
    '<div onclick="event.preventDefault()">Tide</div><label>Ferry <input type="checkbox"></label>',
  );
  const box = page.querySelector('input') as HTMLInputElement;
  await click(page, 'label');
  expect(box.checked).toBe(false);
  tell({ type: 'iframe-highlight-toggle', enabled: false });
  await vi.waitFor(() => {
    page.querySelector('label')?.click();
    expect(box.checked).toBe(true);
  });
  reports = [];
  page.querySelector('div')?.dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
  tell({ type: 'update-selected-element', selector: '???' });
  await expect.poll(() => page.getElementById('iframe-selected-box')?.style.display).toBe('none');
  expect(told('iframe-element-hover')).toEqual([]);
});
