import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, realpathSync, rmSync, symlinkSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { FileGlobParams, FileGrepParams } from '#contract/bridge/file.ts';
import { globSearchCommand } from './glob-search.ts';
import { grepSearchCommand } from './ripgrep.ts';

const root = realpathSync(mkdtempSync(join(tmpdir(), 'search-')));
const path = join(root, 'work');
const at = (name: string) => join(path, name);
let age = 0;
/** Each file is older than the one before. */
function write(name: string, content: string | Uint8Array) {
  mkdirSync(join(at(name), '..'), { recursive: true });
  writeFileSync(at(name), content);
  const time = Date.now() / 1000 - 10 * ++age;
  utimesSync(at(name), time, time);
}

beforeAll(() => {
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  write('new.ts', 'one\ntwo\nthree\ntwo two\nfive\n');
  write('sub/old.ts', 'two\n');
  write('sub/-dash.md', 'a -x flag\n');
  write('.git/config.ts', 'two\n');
  write('two\nnames.md', 'two\n');
  write('foreign.md', Buffer.concat([Buffer.from('two '), Buffer.from([0xc4, 0xe3]), Buffer.from('\n')]));
  write('../outside/secret.ts', 'two\n');
  symlinkSync(join(root, 'outside'), at('out'));
  symlinkSync('new.ts', at('link.ts'));
  symlinkSync('nowhere', at('lost.ts'));
});
afterAll(() => rmSync(root, { recursive: true }));

const glob = async (params: FileGlobParams) => {
  const { files, ...answer } = await globSearchCommand({ path, ...params });
  return { ...answer, names: files.map((file) => file.slice(path.length + 1)) };
};

test('glob answers files, newest first, and stays in its folder', async () => {
  const all = await glob({ pattern: '**/*.ts' });
  expect(all).toMatchObject({ success: true, names: ['link.ts', 'new.ts', 'sub/old.ts', 'lost.ts'], count: 4 });
  expect(all.fileInfos?.[1]).toEqual({ path: at('new.ts'), size: 27 });
  expect(await glob({ pattern: '**/*', ignore: ['**/*.md', 'l*'], limit: 1 })).toMatchObject({
    names: ['new.ts'],
    count: 1,
  });
  expect((await glob({ pattern: '{sub,out}/*.ts' })).names).toEqual(['sub/old.ts']);
  expect((await glob({ pattern: '**/*OLD*' })).names).toEqual([]);
  expect((await glob({ pattern: '**/*OLD*', ignore_case: true })).names).toEqual(['sub/old.ts']);
  for (const pattern of ['*/secret.ts', 'none', 'sub']) {
    expect(await glob({ pattern }), pattern).toMatchObject({ success: true, names: [], count: 0 });
  }
  for (const pattern of ['*/../../outside/*', '..{/outside,x}/*', '{.,x}./outside/*', './*//..//../outside/*']) {
    expect(await glob({ pattern }), pattern).toMatchObject({ success: false, names: [], count: 0 });
  }
  const missing = { success: false, error: `Search path not accessible: ${at('none')}`, names: [], count: 0 };
  expect(await glob({ pattern: '*', path: at('none') })).toMatchObject(missing);
});

const grep = (params: FileGrepParams) => grepSearchCommand({ path, ...params });

test('grep answers files, counts or matches', async () => {
  const files = [at('foreign.md'), at('new.ts'), at('sub/old.ts'), at('two\nnames.md')];
  const found = await grep({ pattern: 'two' });
  expect([found.success, found.total_matches, found.files?.toSorted()]).toEqual([true, 4, files]);

  const { counts, ...counted } = await grep({ pattern: 'TWO', i: true, output_mode: 'count' });
  expect(counted).toMatchObject({ success: true, total_matches: 4 });
  expect(counts?.toSorted((one, other) => (one.file < other.file ? -1 : 1))).toEqual(
    files.map((file) => ({ file, count: file === at('new.ts') ? 2 : 1 })),
  );

  expect(await grep({ pattern: 'two', output_mode: 'content', glob: 'new.*', C: 1 })).toMatchObject({
    total_matches: 2,
    matches: [
      { file: at('new.ts'), line: 2, column: 0, content: 'two', context_before: ['one'], context_after: ['three'] },
      { file: at('new.ts'), line: 4, column: 0, content: 'two two', context_after: ['five'] },
    ],
  });
  const foreign = await grep({ pattern: 'two', output_mode: 'content', path: at('foreign.md') });
  expect(foreign.matches).toMatchObject([{ content: expect.stringMatching(/^two /) as string }]);
});

test('a glob of grep counts from the folder that is searched, by whatever path that is named', async () => {
  symlinkSync(path, join(root, 'link'));
  for (const folder of [path, join(root, 'link')]) {
    const file = join(folder, 'sub/old.ts');
    const wanted = { pattern: 'two', glob: 'sub/*.ts', path: folder };
    expect(await grep(wanted)).toMatchObject({ files: [file], total_matches: 1 });
    expect(await grep({ ...wanted, output_mode: 'content' })).toMatchObject({ matches: [{ file }] });
    expect(await grep({ ...wanted, output_mode: 'count' })).toMatchObject({ counts: [{ file }] });
  }
});

test.each<[what: string, params: FileGrepParams, answer: object]>([
  ['no match', { pattern: 'nothing' }, { success: true, files: [], total_matches: 0 }],
  ['a pattern like an option', { pattern: '-x' }, { success: true, files: [join(path, 'sub/-dash.md')] }],
  [
    'several lines',
    { pattern: 'two.three', multiline: true, output_mode: 'count' },
    { counts: [{ count: 1 }], total_matches: 1 },
  ],
  [
    'a broken pattern',
    { pattern: '(' },
    { success: false, error: expect.stringContaining('unclosed group') as string, total_matches: 0 },
  ],
  ['no pattern', {} as FileGrepParams, { success: false, error: 'pattern is missing', total_matches: 0 }],
  [
    'no such folder',
    { pattern: 'x', path: at('none') },
    { success: false, error: `Search path not accessible: ${at('none')}`, total_matches: 0 },
  ],
])('grep: %s', async (_what, params, answer) => {
  expect(await grep(params)).toMatchObject(answer);
});

test.skipIf(process.platform === 'win32')('grep waits for no pipe', async () => {
  const pipe = join(root, 'pipe');
  execFileSync('mkfifo', [pipe]);
  const error = `Neither a file nor a folder: ${pipe}`;
  expect(await grep({ pattern: 'x', path: pipe })).toMatchObject({ success: false, error });
});

test('grep shows what it found in long lines, and beside much context', async () => {
  write('long/min.js', `/*汉*/${'a();'.repeat(100_000)}needle()${';b()'.repeat(100_000)}\n`);
  write('long/huge.json', `{"needle":"${'x'.repeat(20_000_000)}"}\n`);
  write('long/app.log', `${'before '.repeat(60)}\n`.repeat(300) + 'needle\n');
  const { matches = [] } = await grep({ pattern: 'needle', output_mode: 'content', n: true, path: at('long') });
  const [log, huge, min] = matches.toSorted((one, other) => (one.file < other.file ? -1 : 1));
  expect(min).toMatchObject({
    line: 1,
    column: 400_007,
    content: expect.stringMatching(/^\.\.\..*needle\(\);b.*\.\.\.$/),
  });
  expect(min?.content.length).toBeLessThan(600);
  expect([huge?.file, log?.content]).toEqual([at('long/huge.json'), 'needle']);
  const withContext = await grep({ pattern: 'needle', output_mode: 'content', B: 290, path: at('long/app.log') });
  expect(withContext).toMatchObject({ total_matches: 1, matches: [{ content: 'needle' }] });
});

test('grep answers what fits of a broad search, and counts all', async () => {
  write('broad/many.log', `${'match '.repeat(100)}\n`.repeat(5000));
  write('broad/one.log', `match ${'x'.repeat(20_000_000)}\n`);
  const answer = await grep({ pattern: 'match', output_mode: 'content', path: at('broad') });
  expect(answer).toMatchObject({ success: true, total_matches: 5001 });
  expect(JSON.stringify(answer).length).toBeLessThan(200_000);
});
