import { DOMAIN_URL } from '#main/config/service.ts';

const SIGN_IN_TIME = 15 * 60 * 1000;

let openedAt: number | undefined;

/** Any web page can send a sign-in link; one is expected only after this application opened the sign-in page. */
export function noteOpenedAddress(address: string) {
  const url = URL.parse(address);
  if (url?.origin === DOMAIN_URL && url.pathname.replace(/\/$/, '') === '/login') openedAt = Date.now();
}

/** Whether a sign-in is due; it can be taken once. */
export function takeExpectedSignIn(): boolean {
  const isExpected = openedAt !== undefined && Date.now() - openedAt < SIGN_IN_TIME;
  openedAt = undefined;
  return isExpected;
}
