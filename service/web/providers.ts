import { get, type Operations } from '../server/operation.ts';
import type { ReceivedRequest } from '../server/request.ts';
import { ACCOUNT, type AccountStore } from '../store/account-store.ts';
import { escapeHtml, page } from './page.ts';

/** The ways out of a provider's page, as addresses to go to. */
interface Outcomes {
  readonly allow: string;
  readonly refuse: string;
}

function withQuery(address: string, query: Record<string, string | null>): string {
  const given = Object.entries(query).filter((entry): entry is [string, string] => entry[1] !== null);
  return `${address}${address.includes('?') ? '&' : '?'}${new URLSearchParams(given).toString()}`;
}

/** A page on which the user lets the application in, refuses, or does either in a pop-up. */
function consentPage(provider: string, { url }: ReceivedRequest, { allow, refuse }: Outcomes): Response {
  const content = `
    <h1>${provider}</h1>
    <p class="quiet">Orbisk Agent wants to use this account. The development service plays the provider.</p>
    <div class="account"><img src="/assets/avatar.svg" alt="" width="44" height="44">
      <span>${ACCOUNT.name}<br><small>${ACCOUNT.email}</small></span></div>
    <a class="button" id="allow" href="${escapeHtml(allow)}">Allow</a>
    <p class="choices"><a id="refuse" href="${escapeHtml(refuse)}">Refuse</a> ·
      <a id="pop-up" target="_blank" href="${escapeHtml(url)}">Continue in a pop-up</a></p>`;
  return page(provider, content);
}

/** Lets the application in with a code, which it hands to its service. `issueCode` gets what the application asked with. */
export const codePage = (provider: string, issueCode: (asked: URLSearchParams) => string) =>
  get((request) => {
    const { query } = request;
    const back = query.get('redirect_uri');
    if (!back) return page(provider, '<h1>No redirect_uri</h1>', { status: 400 });
    const state = query.get('state');
    return consentPage(provider, request, {
      allow: withQuery(back, { code: issueCode(query), state }),
      refuse: withQuery(back, { error: 'access_denied', error_description: 'The user refused', state }),
    });
  }, 'open');

/** By this cookie Google knows the user of a browser, and needs no page to let the application in again. */
const GOOGLE_SESSION = 'google-session=robin';

/** Sign-in pages of the providers that the application opens in windows of its own. */
export function providerPages(accounts: AccountStore): Operations {
  const arrived = get(() => page('Done', '<h1>Done</h1><p class="quiet">You can close this window.</p>'), 'open');

  return {
    '/o/oauth2/v2/auth': get((request) => {
      const { query } = request;
      const isForApi = query.get('response_type') === 'token';
      const needed = ['client_id', 'redirect_uri', 'state', isForApi ? 'scope' : 'nonce'];
      const missing = needed.find((name) => !query.get(name));
      if (missing) return page('Google', `<h1>No ${missing}</h1>`, { status: 400 });
      const [back = '', state = '', nonce = '', audience = ''] = ['redirect_uri', 'state', 'nonce', 'client_id'].map(
        (name) => query.get(name) ?? '',
      );
      const answer = (fields: Record<string, string>) =>
        `${back}#${new URLSearchParams({ ...fields, state }).toString()}`;
      const token = { access_token: crypto.randomUUID(), token_type: 'Bearer', expires_in: '3599' };
      const allow = answer(
        isForApi
          ? { ...token, scope: query.get('scope') ?? '' }
          : { id_token: accounts.issueIdentity({ nonce, aud: audience }) },
      );
      if (query.get('prompt') === 'none') {
        const isKnown = request.headers['cookie']?.includes(GOOGLE_SESSION);
        const location = isKnown ? allow : answer({ error: 'interaction_required' });
        return new Response(null, { status: 303, headers: { location } });
      }
      const asked = consentPage('Google', request, { allow, refuse: answer({ error: 'access_denied' }) });
      asked.headers.set('set-cookie', `${GOOGLE_SESSION}; path=/o/oauth2; max-age=86400`);
      return asked;
    }, 'open'),
    '/__/auth/handler': arrived,
    '/supabase/callback': arrived,
    '/connector/callback': arrived,
    '/oauthCallback': arrived,
  };
}
