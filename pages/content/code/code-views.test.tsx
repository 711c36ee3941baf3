import { render, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { openUrl } from '#pages/core/open-url.ts';
import { PromptEditor } from '#pages/ui/prompt-editor/PromptEditor.tsx';
import { BaseEditor } from './BaseEditor.tsx';
import type { CodeEditorProps } from './CodeEditor.tsx';
import { DiffView } from './DiffView.tsx';
import { fileEditorOptions } from './file-editor-options.ts';

vi.mock('#pages/core/open-url.ts', () => ({ openUrl: vi.fn<(address: string) => void>() }));

type CodeEditor = Parameters<NonNullable<CodeEditorProps['onMount']>>[0];

async function openEditor(props: CodeEditorProps) {
  const { promise, resolve } = Promise.withResolvers<CodeEditor>();
  const draw = (changed: CodeEditorProps) => (
    <div style={{ width: 300, height: 100 }}>
      <BaseEditor {...props} {...changed} onMount={resolve} />
    </div>
  );
  const view = render(draw({}));
  const codeEditor = await promise;
  return { codeEditor, change: (changed: CodeEditorProps) => view.rerender(draw(changed)), ...view };
}

test('a text that is being written stays in view at its end, until the user scrolls up', async () => {
  const lines = (count: number) => Array.from({ length: count }, (_, line) => `line ${line}\n`).join('');
  const { codeEditor, change } = await openEditor({ text: lines(10), isGrowing: true });
  const distance = () => codeEditor.getScrollHeight() - codeEditor.getScrollTop() - 100;
  change({ text: lines(50) });
  expect(codeEditor.getValue()).toBe(lines(50));
  await waitFor(() => expect(distance()).toBe(0));
  codeEditor.setScrollTop(200);
  change({ text: lines(100) });
  expect(codeEditor.getScrollTop()).toBe(200);
  codeEditor.setScrollTop(codeEditor.getScrollHeight());
  change({ text: lines(150) });
  await waitFor(() => expect(distance()).toBe(0));
  change({ text: 'another text' });
  expect(codeEditor.getValue()).toBe('another text');
});

test('on a busy page, too, Ctrl and a click open the whole address, also one that takes several lines', async () => {
  vi.stubGlobal('requestIdleCallback', () => 0);
  const open = vi.spyOn(globalThis, 'open').mockReturnValue(null);
  const address = `https://example.com/${'long/'.repeat(12)}?a=b&c=%20d#e`;
  const { container } = await openEditor({ text: `see ${address} and more` });
  const parts = () => container.querySelectorAll('.detected-link');
  await waitFor(() => expect(parts().length).toBeGreaterThan(1));
  const { x, y } = (parts()[1] as Element).getBoundingClientRect();
  for (const type of ['mousePressed', 'mouseReleased'] as const)
    await cdp().send('Input.dispatchMouseEvent', {
      type,
      x: x + 20,
      y: y + 8,
      button: 'left',
      clickCount: 1,
      modifiers: 2,
    });
  await waitFor(() => expect(openUrl).toHaveBeenCalledWith(address));
  expect(open).not.toHaveBeenCalled();
});

test('a text that comes back into the composer leaves the keys to who writes in a file', async () => {
  const { codeEditor } = await openEditor({ text: '', options: fileEditorOptions });
  const composer = (value: string) => <PromptEditor value={value} onChange={() => {}} />;
  const view = render(composer(''));
  codeEditor.focus();
  await userEvent.keyboard('a');
  view.rerender(composer('not sent'));
  await userEvent.keyboard('b');
  expect(codeEditor.getValue()).toBe('ab');
});

test.each([
  ['', '  '],
  ['if a:\n    b\n', '    '],
  ['all:\n\tmake\n', '\t'],
])('Tab indents by two blanks, or as the file does: %j', async (text, indent) => {
  const { codeEditor } = await openEditor({ text, options: fileEditorOptions });
  codeEditor.setPosition({ lineNumber: text.split('\n').length, column: 1 });
  codeEditor.focus();
  await userEvent.keyboard('{Tab}c');
  expect(codeEditor.getValue()).toBe(`${text}${indent}c`);
});

test('an edit of the indentation shows as a change', async () => {
  const { container } = render(<DiffView original={'if a:\n  b'} modified={'if a:\n    b'} />);
  await waitFor(() => expect(container.querySelector('.line-insert')).not.toBeNull());
  expect(container.querySelector('.line-delete')).not.toBeNull();
});
