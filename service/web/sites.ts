import { pause } from '../agent/pace.ts';
import { get, type Operations } from '../server/operation.ts';
import type { Cloud } from '../server/cloud.ts';
import { PUBLISHED_PATH } from '../store/deployed-sites.ts';
import { page } from './page.ts';

const site = (title: string, content: string) =>
  get(() => page(title, `<h1>${title}</h1>${content}`, { wide: true }), 'open');

const TIDES = `
  <p>The sea comes and goes twice a day. A tide table says when, and how far.</p>
  <h2>Reading the table</h2>
  <table><thead><tr><th>Time</th><th>Height</th><th>Tide</th></tr></thead><tbody>
  <tr><td>06:12</td><td>0.4 m</td><td>low</td></tr><tr><td>12:31</td><td>3.8 m</td><td>high</td></tr>
  <tr><td>18:40</td><td>0.5 m</td><td>low</td></tr></tbody></table>
  <h2>The ferry</h2><p>It needs <strong>two metres</strong> of water, so it waits at low tide.</p>
  <script>document.title += '!'</script>`;

/** Web pages to read: for the agent's sources, for published sites, and for what can go wrong with a page. */
export function sites({ sites: published }: Cloud): Operations {
  return {
    '/sites/field-notes': site(
      'Field Notes: how tasks run here',
      '<h2>Three parts</h2><p>A plan, a search, an answer.</p><pre><code>plan → search → answer</code></pre>',
    ),
    '/sites/tide-tables': site('Tide tables for beginners', TIDES),
    '/sites/harbour-town': site('The harbour town', '<p>Fish market, old pier, and a tram up the hill.</p>'),
    '/sites/moved': get(() => new Response(null, { status: 302, headers: { location: '/sites/tide-tables' } }), 'open'),
    '/sites/broken': get(() => page('Error', '<h1>Something went wrong here</h1>', { status: 500 }), 'open'),
    '/sites/slow': get(async ({ query }) => {
      await pause(Number(query.get('seconds') ?? 5) * 1000);
      return page('A slow page', '<h1>It took a while</h1>');
    }, 'open'),

    [`${PUBLISHED_PATH}*`]: get(({ path }) => {
      const [chatId, websiteId, ...rest] = decodeURIComponent(path).slice(PUBLISHED_PATH.length).split('/');
      // The files beside a page are found from its folder.
      if (rest.length === 0) return new Response(null, { status: 302, headers: { location: `${path}/` } });
      const file = published.read(Number(chatId), Number(websiteId), rest.join('/'));
      if (!file) return page('Not found', `<h1>Not found</h1>`, { status: 404 });
      return new Response(file.content, { headers: { 'content-type': file.type } });
    }, 'open'),
  };
}
