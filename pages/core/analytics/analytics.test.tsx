import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { initAnalytics, registerPageProps, trackEvent } from './analytics.ts';

vi.mock('../service-settings.ts', () => ({ serviceSettings: () => ({ analyticsOrigin: 'https://analytics.test' }) }));

test('what is clicked is reported without its text, and no event has the title of the task', async () => {
  const sent: string[] = [];
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation((body) => {
    const data = new URLSearchParams(body as string).get('data') ?? '';
    sent.push(new TextDecoder().decode(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))));
  });
  document.title = 'My divorce';
  document.body.innerHTML =
    '<button id="task">My divorce</button> <a href="/My divorce" onclick="return false">My divorce</a>';
  await initAnalytics();
  await page.getByRole('button').click();
  await page.getByRole('link').click();
  await trackEvent({ id: 'page_view' });
  await registerPageProps({ team: 'x' });
  await expect.poll(() => sent.filter((event) => event.includes('$WebClick'))).toHaveLength(2);
  await expect.poll(() => sent.join()).toContain('page_view');
  expect(sent.join()).toContain('"$element_id":"task"');
  expect(decodeURIComponent(sent.join())).not.toContain('divorce');
});
