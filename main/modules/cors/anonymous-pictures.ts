import { session } from 'electron';
import { isAppFrame } from '#main/config/routes.ts';

/** Pictures in messages come from anywhere. Their hosts must not learn who looks, so no cookies go along. */
export function askAnonymouslyForPictures() {
  const filter: Electron.WebRequestFilter = { urls: ['https://*/*'], types: ['image'] };
  session.defaultSession.webRequest.onBeforeSendHeaders(filter, ({ frame, requestHeaders, resourceType }, answer) => {
    if (resourceType !== 'image' || !isAppFrame(frame)) return answer({});
    const { Cookie: _dropped, ...rest } = requestHeaders;
    answer({ requestHeaders: rest });
  });
}
