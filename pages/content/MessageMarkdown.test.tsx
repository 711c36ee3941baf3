import { render, waitFor } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { demoAnswer } from './demo-answer.ts';
import { markdownLibrary } from './markdown/load-markdown.ts';
import { MessageMarkdown } from './MessageMarkdown.tsx';

beforeAll(async () => {
  await markdownLibrary.load();
});

const lines = (container: HTMLElement) => container.innerHTML.split('<');
const drawn = (text: string) => render(<MessageMarkdown>{text}</MessageMarkdown>).container;

test.each(Object.entries(demoAnswer))('an answer that arrives ends as one that was there (%s)', async (_language, text) => {
  const message = render(<MessageMarkdown isStreaming>{''}</MessageMarkdown>);
  const half: string[] = [];
  for (let length = 0; length < text.length; length += 3) {
    message.rerender(<MessageMarkdown isStreaming>{text.slice(0, length)}</MessageMarkdown>);
    const shown = [...message.container.querySelectorAll('p, li, h1, h2, h3, td')].map(({ textContent }) => textContent);
    half.push(...shown.filter((line) => /\*\*|\]\(|\||^#|<\/?think|`/.test(line ?? '')));
  }
  expect([...new Set(half)]).toEqual([]);
  message.rerender(<MessageMarkdown>{text}</MessageMarkdown>);
  const whole = drawn(text);
  await waitFor(() => expect(lines(message.container)).toEqual(lines(whole)), { timeout: 10_000 });
});
