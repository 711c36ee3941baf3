import type { ReceivedRequest } from './request.ts';

const WHOLE_NUMBER = /^-?\d+$/;
const SIGN_IN_CODE_PATH = '/v1/api/user/login/sms/send';

/** Every public parameter in the order in which it is sent, and what its text must look like. */
const PUBLIC_PARAMETERS: readonly [name: string, form: RegExp, presence?: 'optional' | 'session'][] = [
  ['device_platform', /^web$/],
  ['biz_id', /^3$/],
  ['app_id', /^3001$/],
  ['version_code', /^\d+$/],
  ['unix', /^\d{10}000$/],
  ['timezone_offset', WHOLE_NUMBER],
  ['is_desktop', /^1$/],
  ['desktop_version', /^\d+\.\d+\.\d+$/],
  ['lang', /^(en|zh)$/],
  ['uuid', /^(null|[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12})$/i],
  ['device_id', /^.+$/],
  ['os_name', /^.+$/],
  ['browser_name', /^.+$/],
  ['device_memory', /^[\d.]+$/, 'optional'],
  ['cpu_core_num', /^\d+$/, 'optional'],
  ['browser_language', /^.+$/, 'optional'],
  ['browser_platform', /^.+$/, 'optional'],
  ['user_id', /^\d+$/, 'session'],
  // A user record without a ticket, and a page without a token, send these very words.
  ['op_ticket', /^.+$/, 'session'],
  ['screen_width', /^\d+$/],
  ['screen_height', /^\d+$/],
  ['token', /^.+$/, 'session'],
];

/** The form in which the client writes a query: a space is "+", and only letters, digits and "*-._" stay as they are. */
const formEncode = (text: string) =>
  encodeURIComponent(text)
    .replaceAll('%20', '+')
    .replace(/[!'()~]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);

/** What is wrong with the public parameters of a request; nothing when all is right. */
export function findParameterFault(request: ReceivedRequest): string | undefined {
  const { path, query, url } = request;
  const isSignInCode = path.includes(SIGN_IN_CODE_PATH);

  for (const [name, form, presence] of PUBLIC_PARAMETERS) {
    const value = query.get(name);
    if (isSignInCode && presence === 'session') {
      if (value !== null) return `the parameter "${name}" does not belong to a request for a sign-in code`;
    } else if (value === null) {
      if (presence !== 'optional') return `the public parameter "${name}" is missing`;
    } else if (!form.test(value)) {
      return `the public parameter "${name}" is "${value}"`;
    }
  }

  const known = PUBLIC_PARAMETERS.map(([name]) => name);
  const sent = [...query.keys()].filter((name) => known.includes(name));
  const wanted = known.filter((name) => sent.includes(name));
  const misplaced = wanted.find((name, place) => sent[place] !== name);
  if (misplaced) return `the public parameter "${misplaced}" is out of order or sent twice`;

  // The caller's own query may stand in the path in any spelling; the public parameters follow in the agreed one.
  const [firstName = ''] = sent;
  const publicPart = url.slice(url.search(new RegExp(`[?&]${firstName}=`)) + 1);
  for (const pair of publicPart.split('&')) {
    const [name = '', value = ''] = [...new URLSearchParams(pair)][0] ?? [];
    if (pair !== `${formEncode(name)}=${formEncode(value)}`)
      return `the parameter "${name}" is not form-encoded: ${pair}`;
  }
  return undefined;
}
