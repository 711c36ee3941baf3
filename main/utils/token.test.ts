import { beforeAll, expect, test, vi } from 'vitest';
import { truncateFileList, truncateGrepResult, truncateTextByTokens } from './token.ts';

beforeAll(() => void vi.spyOn(console, 'log').mockImplementation(() => {}));

const note = (total: number, limit = 32_000) =>
  `\n\n... [truncated: ${total} tokens -> ~${limit} tokens limit] ...\n\n`;
const a = (length: number) => 'a'.repeat(length);

test.each<[what: string, text: string, answer: string]>([
  ['at the limit', a(128_000), a(128_000)],
  ['one long line', a(128_001), a(60_800) + note(32_000.25) + a(60_800)],
  ['line breaks', `${a(60_000)}\n${a(70_000)}\n${a(60_000)}`, a(60_000) + note(47_500.5) + a(60_000)],
  ['one long line that ends in a break', `${a(130_000)}\n`, `${a(60_800)}${note(32_500.25)}${a(60_799)}\n`],
  [
    'characters of two places',
    `a${'😀'.repeat(65_000)}`,
    `a${'😀'.repeat(30_399)}${note(32_500.25)}${'😀'.repeat(30_400)}`,
  ],
])('a text is cut: %s', (_what, text, answer) => {
  expect(truncateTextByTokens(text, 32_000) === answer).toBe(true);
});

test('a cut list keeps whole paths from both ends', () => {
  const paths = Array.from({ length: 10_000 }, (_, index) => `/dir/${String(index).padStart(4, '0')}`);
  const { files, truncated, originalCount } = truncateFileList(paths, 16_000);
  expect([truncated, originalCount, files[0], files.at(-1)]).toEqual([true, 10_000, paths[0], paths.at(-1)]);
  expect(files.every((path) => paths.includes(path))).toBe(true);
});

test('search results are cut by their kind', () => {
  const answer = { success: true, duration: 0 };
  const match = (length: number) => ({ file: '/f', line: 1, column: 0, content: a(length) });
  const counts = Array.from({ length: 1001 }, () => ({ file: '/f', count: 1 }));
  expect(truncateGrepResult({ ...answer, matches: [match(90_000)], total_matches: 1 }, 22_400)).toMatchObject({
    matches: [],
    total_matches: 1,
  });
  const matches = Array.from({ length: 200 }, () => match(990));
  expect(truncateGrepResult({ ...answer, matches }, 22_400).matches).toHaveLength(89);
  expect(truncateGrepResult({ ...answer, counts }, 22_400).counts).toHaveLength(1000);
});
