import { z } from 'zod';
import { get, type Operations, post } from '../server/operation.ts';
import { ACCOUNT, type AccountStore } from '../store/account-store.ts';
import { escapeHtml, page } from './page.ts';

const FORM = `
  <h1>Sign in to Orbisk Agent</h1>
  <p class="quiet">The development service has one account, and no password.</p>
  <div class="account"><img src="/assets/avatar.svg" alt="" width="44" height="44">
    <span>${ACCOUNT.name}<br><small>${ACCOUNT.email}</small></span></div>
  <form method="post">
    <button>Continue</button>
    <button class="plain" name="error" value="access_denied">Refuse</button>
  </form>`;

export interface LinkOptions {
  readonly linkScheme: string;
  readonly openLink: (link: string) => void;
}

/** The sign-in page of the web site. It ends by opening the application with the outcome. */
export function signInPages(accounts: AccountStore, { linkScheme, openLink }: LinkOptions): readonly Operations[] {
  const finish = (outcome: Record<string, string>, title: string, text: string) => {
    const link = `${linkScheme}://auth-callback?${new URLSearchParams(outcome).toString()}`;
    openLink(link);
    return page(
      title,
      `<h1>${title}</h1><p class="quiet">${text}</p><a class="button" href="${escapeHtml(link)}">Open Orbisk Agent</a>`,
    );
  };
  return [
    { '/login': get(() => page('Sign in', FORM), 'open') },
    {
      '/login': post(
        { error: z.string().optional() },
        ({ error }) =>
          error
            ? finish({ error }, 'You are not signed in', 'The application has been told. You can close this page.')
            : finish(accounts.signIn(), 'You are signed in', 'Orbisk Agent opens by itself. You can close this page.'),
        'open',
      ),
    },
  ];
}
