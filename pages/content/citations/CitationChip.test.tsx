import { render, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { markdownLibrary } from '../markdown/load-markdown.ts';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';

const searchItems = {
  1: { link: 'https://tides.example/today', source: 'Tides', title: 'Today', snippet: 'High at noon' },
  2: { link: 'https://harbour.example/berths', title: 'Berths - Old Harbour', snippet: 'Two are free' },
  3: { link: 'javascript:alert(1)', source: 'Bank', title: '<img src=x onerror=alert(1)>' },
  4: { title: 'Nowhere' },
};
const draw = (numbers: string) =>
  render(<MessageMarkdown searchItems={searchItems}>{`At noon<citation>${numbers}</citation>.`}</MessageMarkdown>);

beforeAll(() => markdownLibrary.load());
beforeEach(() => {
  openPage(new ScriptedShell().globals());
});

test.each([
  ['2', 'Old Harbour'],
  ['1, 2,9', 'Tides +1'],
])('citation %s names its first source and counts the others', (numbers, name) => {
  draw(numbers);
  expect(screen.getByRole('button').textContent).toBe(name);
});

test('numbers without a source that can be opened draw nothing', () => {
  draw('4,9');
  expect(screen.queryByRole('button')).toBeNull();
});

test('by keyboard: focus shows the sources, arrows turn them around, Enter opens the one shown', async () => {
  draw('1,2');
  await userEvent.tab();
  expect(screen.getByText('High at noon').checkVisibility()).toBe(true);
  expect(screen.getByText('Tides · tides.example')).toBeTruthy();
  await userEvent.keyboard('{ArrowLeft}');
  expect(screen.getByText('Two are free')).toBeTruthy();
  expect(screen.getByText('2 / 2')).toBeTruthy();
  await userEvent.keyboard('{Enter}');
  expect(appStore.getState().dialogs.externalLink).toEqual({ url: 'https://harbour.example/berths' });
  await expect.poll(() => screen.queryByText('Two are free')).toBeNull();
});

test('a source that is no web page runs nothing', async () => {
  const refuse = vi.spyOn(toast, 'error').mockImplementation(() => {});
  draw('3');
  await userEvent.tab();
  expect(document.querySelector('img[onerror]')).toBeNull();
  await userEvent.keyboard('{Enter}');
  expect(refuse).toHaveBeenCalled();
  expect(appStore.getState().dialogs.externalLink).toBeUndefined();
});
