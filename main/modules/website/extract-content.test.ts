import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { extractContentFromWebsites, extractSingleWebsite } from './extract-content.ts';

const PAGE = `<title>T</title><style>p{}</style><script>x</script><h2>Head</h2><!-- no --><p>a <b>b</b> <i>c</i>
<a href="/d">d</a></p><ul><li>one<ul><li>two</li></ul></li></ul><pre><code>if x:
    y = 1
</code></pre><table><tr><td>cell</td></tr></table>`;
const server = createServer(({ url }, response) => {
  const status = Number(url?.slice(1));
  response.writeHead(status, { location: '/200' }).end(status === 200 ? PAGE : 'x');
});
let origin = '';
beforeAll(async () => {
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => void server.close());

test('a page becomes Markdown that keeps its indentation', async () => {
  const markdown = await extractSingleWebsite(`${origin}/200`);
  expect(markdown).toMatch(
    /^T?\s*## Head\n\na \*\*b\*\* _c_ \[d\]\(\/d\)\n\n-\s+one\n\s{2,}-\s+two\n\n```\nif x:\n    y = 1\n```\n\n<table>/,
  );
  expect(markdown).toContain('<td>cell</td>');
});

test.each(['301', '404'])('a page that answers %s gives nothing', async (status) => {
  expect(await extractSingleWebsite(`${origin}/${status}`)).toBeNull();
});

test('what cannot be read is listed', async () => {
  const url = origin.replace('http:', 'https:');
  const task = { url, prompt: '' };
  expect(await extractContentFromWebsites({ tasks: [task, task] })).toMatchObject({
    success: false,
    results: {},
    failed_urls: [url, url],
    display_data: { [url]: 'Error: Failed to extract content' },
    tips: expect.stringContaining('interact_with_website') as string,
  });
  const wrong = {
    success: false,
    error: `Invalid URL: ${origin}. URL must start with https://`,
    failed_urls: [origin],
  };
  expect(await extractContentFromWebsites({ tasks: [task, { url: origin }] })).toMatchObject(wrong);
  const tooMany = { success: false, error: 'Maximum 10 tasks per call. Got 11 tasks.', failed_urls: [] };
  expect(await extractContentFromWebsites({ tasks: Array.from({ length: 11 }, () => task) })).toMatchObject(tooMany);
});
