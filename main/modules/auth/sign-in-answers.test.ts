import { expect, test } from 'vitest';
import {
  prefixCallback,
  readCodeAnswer,
  readGoogleAnswer,
  readGoogleToken,
  supabaseCallback,
} from './sign-in-answers.ts';

const token = (payload: object) => `e30.${Buffer.from(JSON.stringify(payload)).toString('base64url')}.sig`;
const request = { handlerAddress: 'https://identity.example/__/auth/handler', state: 's1', nonce: 'n1' };
const own = token({ sub: '7', nonce: 'n1' });

const google: [name: string, address: string, answer: 'token' | 'none' | RegExp][] = [
  ['our answer', `https://identity.example/__/auth/handler#state=s1&id_token=${own}`, 'token'],
  ['another state', `https://identity.example/__/auth/handler#state=s2&id_token=${own}`, /state/],
  [
    'a token of another sign-in',
    `https://identity.example/__/auth/handler#state=s1&id_token=${token({ nonce: 'n2' })}`,
    /another/,
  ],
  ['a site that only names the host', `https://evil.example/?identity.example#state=s1&id_token=${own}`, 'none'],
  ['a refusal', 'https://identity.example/__/auth/handler#error=access_denied', /^access_denied$/],
  ['an empty error', 'https://accounts.example/?error=', /^Unknown error$/],
  ['a parameter that only ends like an error', 'https://accounts.example/?last_error=no', 'none'],
  ['no address', 'nonsense', 'none'],
];
for (const [name, address, expected] of google) {
  test(`Google: ${name}`, () => {
    const answer = readGoogleAnswer(address, request);
    if (expected === 'token') expect(answer).toMatchObject({ success: true });
    else if (expected === 'none') expect(answer).toBeUndefined();
    else expect(answer).toEqual({ success: false, error: expect.stringMatching(expected) });
  });
}

const drive = { ...request, scope: 'drive' };
const handler = request.handlerAddress;
const googleTokens: [name: string, address: string, answer: object | undefined][] = [
  ['ours', `${handler}#state=s1&access_token=t&scope=email+drive&expires_in=10`, { token: { access_token: 't' } }],
  ['another state', `${handler}#state=s2&access_token=t&scope=drive`, { error: expect.stringContaining('state') }],
  ['without the right', `${handler}#state=s1&access_token=t&scope=email`, { error: expect.stringContaining('right') }],
  ['another site', 'https://evil.example/#state=s1&access_token=t&scope=drive', undefined],
  ['a refusal', `${handler}#error=access_denied`, { error: 'access_denied' }],
];
for (const [name, address, expected] of googleTokens) {
  test(`Google's token for a connector: ${name}`, () => {
    const answer = readGoogleToken(address, drive);
    if (expected) expect(answer).toMatchObject(expected);
    else expect(answer).toBeUndefined();
  });
}

const site = 'https://site.example/supabase/callback';
const callbacks: [name: string, isCallback: (url: URL) => boolean, address: string, isAnswer: boolean][] = [
  ['the redirect address', supabaseCallback(site), `${site}?code=1`, true],
  ['the same path on another host', supabaseCallback(site), 'https://evil.example/supabase/callback?code=1', false],
  ['any host when none is given', supabaseCallback(undefined), 'https://any.example/supabase/callback?code=1', true],
  ['a longer path', prefixCallback('https://a.example/mcp'), 'https://a.example/mcp/7?code=1', true],
  ['a longer host name', prefixCallback('https://a.example'), 'https://a.example.evil.example/?code=1', false],
  ['a private scheme', prefixCallback('orbisk://mcp/'), 'orbisk://mcp/done?code=1', true],
];
for (const [name, isCallback, address, isAnswer] of callbacks) {
  test(`code: ${name}: ${isAnswer}`, () => {
    expect(readCodeAnswer(address, isCallback, false)).toEqual(isAnswer ? { success: true, code: '1' } : undefined);
  });
}

test('a connector hands over code and state, or its reason', () => {
  const read = (query: string) => readCodeAnswer(`${site}?${query}`, prefixCallback(site), true);
  expect(read('code=1')).toBeUndefined();
  expect(read('code=1&state=a%20b')).toEqual({ success: true, code: '1', state: 'a b' });
  expect(read('error=denied&error_description=Not+now')).toEqual({ success: false, error: 'Not now' });
});

test('Supabase hands back the state that it was given', () => {
  const answer = readCodeAnswer(`${site}?code=1&state=s`, supabaseCallback(site), false);
  expect(answer).toEqual({ success: true, code: '1', state: 's' });
});

test('an empty prefix would accept any site', () => {
  expect(() => prefixCallback('')).toThrow('callbackUrlPrefix must be a whole address');
});
