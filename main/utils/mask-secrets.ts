// A WeChat account's union id is enough to sign in with it.
const SECRET =
  '(?:[\\w.-]*(?:token|secret|signature|ticket|passw|credential|authorization|cookie|captcha|verif|nonce|unionid)[\\w.-]*|yy|[\\w.-]*key)';
/** A code by message or from a sign-in page is a text; the service's status codes are numbers. */
const CODE = '(?:[\\w.-]*[_-])?code';

/** Names of files and whole addresses, which belong to the user. */
const PRIVATE_HEADER = /^(?:content-disposition|location)$/i;

// Quotes may be escaped, for JSON inside a text of JSON, and the end may be missing where a text was cut.
const TEXT_VALUE = String.raw`\1(?:(?!(?<!\\)\1)[^])*(?:\1)?`;
const PLAIN_VALUE = String.raw`[^\s",{}[\]\\]+`;
const jsonField = (name: string, value: string) =>
  new RegExp(String.raw`(?<!\\)(\\*")(${name})\1(\s*:\s*)(?:${value})`, 'gi');

const SECRET_HEADER = new RegExp(`^${SECRET}$`, 'i');
const SECRET_FIELD = jsonField(SECRET, `${TEXT_VALUE}|${PLAIN_VALUE}`);
const CODE_FIELD = jsonField(CODE, TEXT_VALUE);
const SECRET_PARAMETER = new RegExp(String.raw`([?&#\s]|^)(${SECRET}|${CODE})=[^&#\s"'\\]+`, 'gi');
const PASSWORD_IN_ADDRESS = /\/\/[^\s/]*@/g;
const BEARER = /\b(Bearer\s+)[^\s"'\\]+/gi;
/** As a command sets it; a quoted value may hold blanks. */
const VARIABLE = /\b([A-Z][A-Z0-9_]*)=(?:"[^"]*"?|'[^']*'?|[^\s"'])+/g;

/** Hides in a line of the log what lets its reader act as the user: passwords, keys, values of variables. */
export function maskSecrets(text: string): string {
  return text
    .replace(SECRET_FIELD, '$1$2$1$3$1***$1')
    .replace(CODE_FIELD, '$1$2$1$3$1***$1')
    .replace(SECRET_PARAMETER, '$1$2=***')
    .replace(PASSWORD_IN_ADDRESS, '//***@')
    .replace(BEARER, '$1***')
    .replace(VARIABLE, '$1=***');
}

/** Whether a header lets its receiver act as the user. */
export const isSecretHeader = (name: string) => SECRET_HEADER.test(name);

/** A text as the log may show it, by the name of its field or header as well. */
export const maskField = (name: string, text: string): string =>
  isSecretHeader(name) || PRIVATE_HEADER.test(name) ? '***' : maskSecrets(text);
