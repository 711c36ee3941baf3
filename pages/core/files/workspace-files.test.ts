import { beforeEach, expect, test, vi } from 'vitest';
import { type FileInfo, fileBridge } from '#contract/bridge/file.ts';
import { openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { moveFileToDirectory, nextWorkspaceDir } from './workspace-files.ts';

let shell: ScriptedShell;

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  shell = new ScriptedShell();
  openNodePage(shell.globals());
});

const entry = (name: string, is_directory = true) => ({ name, is_directory }) as FileInfo;

test('the next working folder follows the largest number, whatever else lies there', async () => {
  const items = [entry('1'), entry('3'), entry('12'), entry('x50'), entry('20', false)];
  shell.answer(fileBridge, { list: () => ({ success: true, duration: 1, items }) });
  expect(await nextWorkspaceDir('/work')).toBe('/work/13');
  shell.answer(fileBridge, { list: () => ({ success: false, duration: 1, items: [] }) });
  expect(await nextWorkspaceDir('/work')).toBe('/work/1');
});

test('a file that is refused its new place is not reported as moved', async () => {
  const source = 'C:\\Users\\ada\\notes.txt';
  shell.answer(fileBridge, { move: () => ({ success: true, duration: 1 }) });
  expect(await moveFileToDirectory(source, 'D:\\work\\1')).toBe('D:/work/1/notes.txt');
  shell.answer(fileBridge, { move: () => ({ success: false, duration: 1, error: 'Target exists' }) });
  expect(await moveFileToDirectory(source, 'D:\\work\\1')).toBeNull();
});
