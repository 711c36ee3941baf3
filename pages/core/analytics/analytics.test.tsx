import { expect, test, vi } from 'vitest';
import { initAnalytics, registerPageProps, trackEvent } from './analytics.ts';

vi.mock('../service-settings.ts', () => ({ serviceSettings: () => ({ analyticsOrigin: 'https://analytics.test' }) }));

/** Ways in which a task's first words, an answer's address or a variable stand on a page. */
const places = [
  (secret: string) => `<button id="${secret.length}">${secret}</button>`,
  (secret: string) => `<a href="/${secret}" onclick="return false">${secret}</a>`,
  (secret: string) => `<input value="${secret}" />`,
  (secret: string) => `<input type="button" value="${secret}" />`,
  (secret: string) => `<textarea>${secret}</textarea>`,
];

test('of twenty secrets in the title and on what is clicked none is reported', async () => {
  const sent: string[] = [];
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation((body) => {
    const data = new URLSearchParams(body as string).get('data') ?? '';
    sent.push(new TextDecoder().decode(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))));
  });
  const secrets = Array.from({ length: 20 }, (_, index) => `marked-${index}-secret`);
  document.title = secrets.join(' ');
  document.body.innerHTML = secrets.map((secret, index) => places[index % places.length]?.(secret)).join('');
  await initAnalytics();
  const clicked = [...document.body.querySelectorAll<HTMLElement>('*')];
  for (const element of clicked) element.click();
  await trackEvent({ id: 'page_view' });
  await registerPageProps({ team: 'x' });
  await expect.poll(() => sent.filter((event) => event.includes('$WebClick')).length).toBeGreaterThanOrEqual(12);
  await expect.poll(() => sent.join()).toContain('page_view');
  expect(secrets.filter((secret) => sent.join().includes(secret))).toEqual([]);
});
