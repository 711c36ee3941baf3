import { expect, test } from 'vitest';
import { maskField, maskSecrets } from './mask-secrets.ts';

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
  ['?app_id=3001&token=abc&code=xyz&op_ticket=1', '?app_id=3001&token=***&code=***&op_ticket=***'],
  ['Refused: ftp://ada:p?1#2@host/a@b, postgres://x:y@db', 'Refused: ftp://***@host/a@b, postgres://***@db'],
  ['authorization was Bearer abc.def-1', 'authorization was Bearer ***'],
  ['Command failed: DB_PASSWORD=hunter2 KEY="a b" node x=1', 'Command failed: DB_PASSWORD=*** KEY=*** node x=1'],
  ["A='it is' B=a\\\nC=c", 'A=*** B=***\nC=***'],
  [
    '{"upload_url":"https://host/a.zip?Expires=1&Signature=abc%3D"}',
    '{"upload_url":"https://host/a.zip?Expires=1&Signature=***"}',
  ],
];
for (const [text, shown] of cases) test(text, () => expect(maskSecrets(text)).toBe(shown));

test('headers and fields that let others act as the user are hidden by their names', () => {
  const secret = [
    'token',
    'yy',
    'x-signature',
    'X-Any-Preview-Secret',
    'set-cookie',
    'location',
    'content-disposition',
  ];
  expect(new Set(secret.map((name) => maskField(name, 'abc')))).toEqual(new Set(['***']));
  expect(maskField('x-timestamp', '1')).toBe('1');
});
