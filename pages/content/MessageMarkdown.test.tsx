import { fireEvent, render, waitFor } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import type { HtmlPageInMessage } from './chat-surroundings.ts';
import { ChatIdProvider } from './ChatIdProvider.tsx';
import { demoAnswer } from './demo-answer.ts';
import { markdownLibrary } from './markdown/load-markdown.ts';
import { splitMarkdownBlocks } from './markdown/split-markdown-blocks.ts';
import { MessageMarkdown } from './MessageMarkdown.tsx';

beforeAll(async () => {
  await markdownLibrary.load();
});

const lines = (container: HTMLElement) => container.innerHTML.split('<');
const drawn = (text: string) => render(<MessageMarkdown>{text}</MessageMarkdown>).container;

test.each(Object.entries(demoAnswer))(
  'an answer that arrives ends as one that was there (%s)',
  async (_language, text) => {
    const message = render(<MessageMarkdown isStreaming>{''}</MessageMarkdown>);
    const half: string[] = [];
    for (let length = 0; length < text.length; length += 3) {
      message.rerender(<MessageMarkdown isStreaming>{text.slice(0, length)}</MessageMarkdown>);
      const shown = [...message.container.querySelectorAll('p, li, h1, h2, h3, td')].map(
        ({ textContent }) => textContent,
      );
      expect(message.container.querySelector('code:empty')).toBeNull();
      half.push(...shown.filter((line) => /\*\*|\]\(|\||^#|<\/?think|`/.test(line ?? '')));
    }
    expect([...new Set(half)]).toEqual([]);
    message.rerender(<MessageMarkdown>{text}</MessageMarkdown>);
    const whole = drawn(text);
    await waitFor(() => expect(lines(message.container)).toEqual(lines(whole)));
  },
);

const elements: readonly [name: string, text: string, selector: string, shown: string][] = [
  ['amounts of money are no formula', 'from $5 to $10, or $20', 'p', 'from $5 to $10, or $20'],
  ['two dollar signs without an end', '$$ is what counts', 'p', '$$ is what counts'],
  ['a formula at the start of a line', '$$x$$ is small', 'p [role=math]', 'x'],
  ['a formula on a line of its own', '$$x$$', '.math-block', 'x'],
  ['about is no deletion', 'in ~5 to ~10 days', 'p', 'in ~5 to ~10 days'],
  ['emphasis beside Chinese', '**优点：**便宜；**缺点：**慢', 'strong + strong', '缺点：'],
  [
    'a late target of a link',
    'see [the manual][m]\n\n[m]: https://example.com/m',
    'a[href="https://example.com/m"]',
    'the manual',
  ],
  ['a late footnote', 'a[^x] b[^y]\n\n[^y]: second\n[^x]: first', '.footnotes li:last-child', 'second'],
  ['markdown inside folded text', '<details open>\n\n**a**\n\n</details>', 'details strong', 'a'],
  ['one line without a language', '```\nnpm start\n```', 'code.inline-code', 'npm start'],
  ['two lines without a language', '```\na\nb\n```', '.code-block-wrapper code', 'a\nb\n'],
  ['an ordered list from 3 on', '3. a\n4. b', 'ol[start="3"] li:last-child', 'b'],
  ['a path in backticks', '`<filepath>out/a.md</filepath>`', 'button', 'out/a.md'],
  ['an app tag without a component', '<genui-card title="t">inside</genui-card>', 'genui-card', 'inside'],
  ['a citation', 'a<citation>1,2</citation>', 'p', 'a'],
  ['code of a nested page', '- a\n\n  ```html\n  <b>b</b>\n  ```', 'li .code-block-wrapper code', '<b>b</b>\n'],
];

test.each(elements)('%s', async (_name, text, selector, shown) => {
  const container = drawn(text);
  await waitFor(() => expect(container.querySelector(selector)?.textContent).toBe(shown));
});

const nesting: readonly [name: string, text: string][] = [
  ['quotes', `${'> '.repeat(10_000)}deep`],
  ['lists', `${'- '.repeat(10_000)}deep`],
  ['elements', `${'<div>'.repeat(3000)}deep${'</div>'.repeat(3000)}`],
  ['brackets', `${'['.repeat(10_000)}deep`],
  ['emphasis', `${'*a _b '.repeat(3000)}deep`],
];

// The limit is for what would take minutes.
test.each(nesting)('%s that nest without end do no harm', { timeout: 30_000 }, async (_name, text) => {
  const container = drawn(`${text}\n\nafter`);
  await waitFor(() => expect(container.textContent).toContain('after'));
});

test('a card opens the page of its own block', async () => {
  const openHtmlPage = vi.fn<(page: HtmlPageInMessage) => void>();
  const page = (title: string) => `\`\`\`html\n<title>${title}</title>\n\n<p>text</p>\n\`\`\``;
  const text = `Two pages:\n\n${page('a')}\n\nand\n\n${page('b')}`;
  const view = render(
    <ChatIdProvider chatId={1} openHtmlPage={openHtmlPage}>
      <MessageMarkdown msg_id={5}>{text}</MessageMarkdown>
    </ChatIdProvider>,
  );
  fireEvent.click(view.getAllByRole('button', { name: 'View' })[1] as HTMLElement);
  await waitFor(() => expect(openHtmlPage).toHaveBeenCalled());
  expect(openHtmlPage).toHaveBeenCalledWith({ msg_id: 5, idx: splitMarkdownBlocks(text).indexOf(page('b')) });
});

test('reasoning is open while the message arrives, then folded, or as the user left it', () => {
  const text = '<think duration="1500" >\nIt depends.\n\n</think>\n\nYes.';
  const draw = (shown: string, isStreaming = false) => (
    <MessageMarkdown msg_id={8} isStreaming={isStreaming}>
      {shown}
    </MessageMarkdown>
  );
  const view = render(draw('<think>It dep', true));
  const header = () => view.getByRole('button');
  expect(view.container.textContent).toContain('It dep');
  expect(header().textContent).toBe('Thinking...');
  view.rerender(draw(text, true));
  expect(header().textContent).toBe('Thinking Process 1.50s');
  view.rerender(draw(text));
  expect(header().getAttribute('aria-expanded')).toBe('false');
  fireEvent.click(header());
  view.unmount();
  const again = render(draw(text));
  expect(again.getByRole('button').getAttribute('aria-expanded')).toBe('true');
});
