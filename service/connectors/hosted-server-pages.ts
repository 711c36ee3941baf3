import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operation, type Operations, post } from '../server/operation.ts';
import { RecordStore } from '../store/record-store.ts';
import { codePage } from '../web/providers.ts';

/** The server that wants a sign-in; the others are open. */
const GUARDED = '/mcp/ferries';

/** The MCP servers of this service, and the sign-in that one of them asks for, as the protocol describes it. */
export function hostedServerPages({ database, origin }: Cloud): Operations {
  const tokens = new RecordStore<{ readonly token: string }>(database, 'connector_token');
  /** What each code was asked with. It buys one token, for whoever asked. */
  const grants = new Map<string, URLSearchParams>();

  const server: Operation['run'] = async (_body, request) => {
    const [, sent] = /^Bearer (.+)$/.exec(request.headers.authorization ?? '') ?? [];
    if (request.path === GUARDED && !tokens.all().some(({ token }) => token === sent)) {
      const description = `${origin()}/.well-known/oauth-protected-resource${GUARDED}`;
      const challenge = { 'www-authenticate': `Bearer resource_metadata="${description}"` };
      return new Response('Sign in first', { status: 401, headers: challenge });
    }
    const { askHostedServer } = await import('./hosted-servers.ts');
    return askHostedServer(request.path.slice('/mcp/'.length), origin(), request);
  };

  return {
    '/mcp/*': { method: 'POST', access: 'open', run: server },
    [`/.well-known/oauth-protected-resource${GUARDED}`]: get(
      () => Response.json({ resource: origin() + GUARDED, authorization_servers: [origin()] }),
      'open',
    ),
    '/.well-known/oauth-authorization-server': get(
      () =>
        Response.json({
          issuer: origin(),
          authorization_endpoint: `${origin()}/connector/authorize`,
          token_endpoint: `${origin()}/connector/token`,
          registration_endpoint: `${origin()}/connector/register`,
          response_types_supported: ['code'],
          code_challenge_methods_supported: ['S256'],
          token_endpoint_auth_methods_supported: ['none'],
        }),
      'open',
    ),
    '/connector/register': post(
      { redirect_uris: z.array(z.url()).min(1) },
      (client) => Response.json({ ...client, client_id: randomUUID() }, { status: 201 }),
      'open',
    ),
    '/connector/authorize': codePage('Connector', (asked) => {
      const code = randomUUID();
      grants.set(code, asked);
      return code;
    }),
    '/connector/token': post(
      { code: z.string(), code_verifier: z.string() },
      ({ code, code_verifier: verifier, ...asked }) => {
        const grant = grants.get(code);
        grants.delete(code);
        const isTheirs =
          grant?.get('code_challenge') === createHash('sha256').update(verifier).digest('base64url') &&
          ['client_id', 'redirect_uri', 'resource'].every((name) => grant.get(name) === asked[name]);
        if (!isTheirs) return Response.json({ error: 'invalid_grant' }, { status: 400 });
        const token = randomBytes(24).toString('base64url');
        tokens.add({ token });
        return Response.json({ access_token: token, token_type: 'Bearer' });
      },
      'open',
    ),
  };
}
