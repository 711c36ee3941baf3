import { chromium } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { SERVED_PAGE_SCRIPT } from '#inject/served-page/page-script.ts';
import { CHROMIUM } from '#testing/chromium.ts';

/** Tells whether it is drawn by today's rules, and whether it reaches the page around it. */
const INNER = `<!-- Made by hand --><!doctype html><script>
  let isOwn = true;
  try { parent.document } catch { isOwn = false }
  parent.postMessage([document.compatMode, isOwn], '*')</script>`;
const PAGE = `<body><script>
  const heard = {};
  const page = ${JSON.stringify(INNER).replaceAll('</', '<\\/')};
  const blob = URL.createObjectURL(new Blob([page], { type: 'text/html' }));
  for (const src of ['data:text/html,' + encodeURIComponent(page), blob]) {
    const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { src }));
    addEventListener('message', ({ source, data }) => {
      if (source === frame.contentWindow && Array.isArray(data)) heard[src.slice(0, 4)] = data.join();
    });
  }
</script>`;

test('frames that a page makes itself are as they would be without us, also where it may not read them', async () => {
  const browser = await chromium.launch(CHROMIUM);
  onTestFinished(() => browser.close());
  for (const rule of ['', `<meta http-equiv="Content-Security-Policy" content="connect-src 'self'">`]) {
    const page = await browser.newPage();
    const body = `<!doctype html><script>${SERVED_PAGE_SCRIPT}</script>${rule}${PAGE}`;
    await page.route('http://site.example/', (route) => route.fulfill({ contentType: 'text/html', body }));
    await page.goto('http://site.example/');
    await expect.poll(() => page.evaluate('heard')).toEqual({ data: 'CSS1Compat,false', blob: 'CSS1Compat,true' });
  }
});
