// Whoever knows a WeChat account's union id can sign in with it.
const SECRET =
  '(?:[\\w.-]*(?:token|secret|signature|ticket|passw|credential|authorization|cookie|captcha|verif|nonce|unionid)[\\w.-]*|yy|[\\w.-]*key)';
/** A code by message or from a sign-in page is a text; the service's status codes are numbers. */
const CODE = '(?:[\\w.-]*[_-])?code';

/** Records that map a name of the user's choice to its secret value. */
const SECRET_RECORD =
  '[\\w.-]*(?:sensitive|environments|env_config|arg_config|user_envs|user_args|prefill_info)[\\w.-]*';

// Quotes may be escaped, for JSON inside a text of JSON, and the end may be missing where a text was cut.
const TEXT_VALUE = String.raw`\1(?:(?!(?<!\\)\1)[^])*(?:\1)?`;
const PLAIN_VALUE = String.raw`[^\s",{}[\]\\]+`;
const RECORD_VALUE = String.raw`\{(?:${TEXT_VALUE}|[^"\\}])*\}?`;
const jsonField = (name: string, value: string) => new RegExp(String.raw`(\\*")(${name})\1(\s*:\s*)(?:${value})`, 'gi');

const SECRET_HEADER = new RegExp(`^${SECRET}$`, 'i');
const SECRET_FIELD = jsonField(SECRET, `${TEXT_VALUE}|${PLAIN_VALUE}`);
const CODE_FIELD = jsonField(CODE, TEXT_VALUE);
const RECORD_FIELD = jsonField(SECRET_RECORD, RECORD_VALUE);
const SECRET_PARAMETER = new RegExp(String.raw`([?&#]|^)(${SECRET}|${CODE})=[^&#\s"'\\]+`, 'gi');

/** Hides the values of secret-named JSON fields and query parameters in a text meant for the log. */
export function maskSecrets(text: string): string {
  return text
    .replace(RECORD_FIELD, '$1$2$1$3{***}')
    .replace(SECRET_FIELD, '$1$2$1$3$1***$1')
    .replace(CODE_FIELD, '$1$2$1$3$1***$1')
    .replace(SECRET_PARAMETER, '$1$2=***');
}

/** Whether a header lets its receiver act as the user. */
export const isSecretHeader = (name: string) => SECRET_HEADER.test(name);

/** Headers as the log may show them. */
export function maskHeaders(headers: Readonly<Record<string, string>>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(headers).map(([name, value]) => [name, isSecretHeader(name) ? '***' : maskSecrets(value)]),
  );
}
