import { expect, test } from 'vitest';
import { maskHeaders, maskSecrets } from './mask-secrets.ts';

const cases: [text: string, shown: string][] = [
  ['{"data":{"token":"abc","user_id":7}}', '{"data":{"token":"***","user_id":7}}'],
  ['{"phone":"123","code":"4711","unionId":"o1"}', '{"phone":"123","code":"***","unionId":"***"}'],
  ['{"status_code":0,"statusInfo":{"code":1000048}}', '{"status_code":0,"statusInfo":{"code":1000048}}'],
  [
    '{"args":"{\\"api_key\\":\\"abc\\",\\"name\\":\\"x\\"}"}',
    '{"args":"{\\"api_key\\":\\"***\\",\\"name\\":\\"x\\"}"}',
  ],
  ['{"password":"a\\"b","x":1}', '{"password":"***","x":1}'],
  ['{"accessToken":"cut off he', '{"accessToken":"***"'],
  [
    '{"backend_config":{"sensitive_param":{"STRIPE":"sk_}1","DB":"a\\"b"},"id":7}}',
    '{"backend_config":{"sensitive_param":{***},"id":7}}',
  ],
  ['{"data":{"environments":{"STRIPE":"sk_cut off he', '{"data":{"environments":{***}'],
  [
    '{"args":"{\\"user_env_configs\\":{\\"A\\":\\"b\\"},\\"x\\":1}"}',
    '{"args":"{\\"user_env_configs\\":{***},\\"x\\":1}"}',
  ],
  ['{"user_envs":{"A":"sk_1"},"user_args":{"--dsn":"b"},"id":7}', '{"user_envs":{***},"user_args":{***},"id":7}'],
  ['?app_id=3001&token=abc&code=xyz&op_ticket=1', '?app_id=3001&token=***&code=***&op_ticket=***'],
  [
    '{"upload_url":"https://host/a.zip?Expires=1&Signature=abc%3D"}',
    '{"upload_url":"https://host/a.zip?Expires=1&Signature=***"}',
  ],
];
for (const [text, shown] of cases) test(text, () => expect(maskSecrets(text)).toBe(shown));

test('headers that let others act as the user are hidden', () => {
  const headers = { token: 'a', yy: 'b', 'x-signature': 'c', 'X-Any-Preview-Secret': 'd', 'set-cookie': 'e' };
  const shown = maskHeaders({ ...headers, 'x-timestamp': '1', location: '/a?token=f' });
  expect(new Set(Object.keys(headers).map((name) => shown[name]))).toEqual(new Set(['***']));
  expect(shown).toMatchObject({ 'x-timestamp': '1', location: '/a?token=***' });
});
