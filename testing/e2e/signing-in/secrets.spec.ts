import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from '#testing/application.ts';
import { chat, say } from '#testing/chat-page.ts';

const secrets = Array.from({ length: 20 }, (_, index) => `marked-${index}-secret`);

test('what users write, agents read and connectors need stands in no log', async ({ application }) => {
  const [firstWord, fileLine, output, complaint, note, ...others] = secrets;
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await say(tab, `Write keys.env: NAME=${firstWord} and PASSWORD=${fileLine}`);
  await expect(chat(tab).getByText(/I wrote \d+ bytes/)).toBeVisible();
  await say(
    tab,
    `Run cat keys.env; echo ${output}; echo ${complaint} >&2; echo ${note} > note.txt; echo "Tide $((5 + 1))"`,
  );
  await expect(chat(tab).getByText('Tide 6')).toBeVisible();
  await say(tab, 'Read note.txt');
  await expect(chat(tab).getByText(/has \d+ lines/)).toBeVisible();

  await tab.evaluate(
    async ([origin, ...rest]) => {
      const secret = () => rest.pop() ?? '';
      const ask = (operation: string, body: object) =>
        desktopAPI.proxyFetch({
          url: `${origin}/trelvo/api/v1/${operation}?keyword=${secret()}`,
          method: 'POST',
          headers: { token: secret(), 'Content-type': 'application/json' },
          body: JSON.stringify(body),
        });
      const url = `https://ada:${secret()}@connector.example/${secret()}?key=${secret()}`;
      await ask('mcp/add_or_edit_server', { url, headers: { Authorization: `Bearer ${secret()}` } });
      const variables = { sensitive_param: { FIRST: `${secret()}\\`, SECOND: secret() }, mail: secret() };
      await ask('chat/update_chat_backend_config', { backend_config: variables });
      await desktopAPI.proxyFetch({ url: `http://127.0.0.1:1/hooks/${secret()}` });
      await desktopAPI.openExternal(`ftp://ada:${secret()}@host`);
      await loggerAPI.error(`Refused: Authorization: Bearer ${secret()}`, {
        reason: `PASSWORD='${secret()}' was wrong`,
      });
      if (rest.length > 0) throw new Error(`${rest.length} secrets are left`);
    },
    [application.service.origin, ...others],
  );

  const log = globSync(join(application.folder, '**/main-*.log'))
    .map((path) => readFileSync(path, 'utf8'))
    .join('');
  expect(log).toContain('/chat/send_msg');
  expect(log).toContain('/chat/update_chat_backend_config');
  expect(log).toContain('Refused: Authorization');
  expect(secrets.filter((secret) => log.includes(secret))).toEqual([]);
});
