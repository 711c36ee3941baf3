import { auth, UnauthorizedError } from '@modelcontextprotocol/sdk/client/auth.js';
import { Client } from '@modelcontextprotocol/sdk/client/index.js';
import { StreamableHTTPClientTransport } from '@modelcontextprotocol/sdk/client/streamableHttp.js';
import type { FetchLike } from '@modelcontextprotocol/sdk/shared/transport.js';
import type { ServerSignIn } from './server-sign-in.ts';

/** A server that says nothing for so long is given up. */
const PATIENCE_MS = 15_000;

/** Every request to a server ends by the same moment, whatever the server does. */
function fetchInTime(): FetchLike {
  const end = AbortSignal.timeout(PATIENCE_MS);
  return (address, init) =>
    fetch(address, { ...init, signal: init?.signal ? AbortSignal.any([init.signal, end]) : end });
}

async function withServer<Result>(
  address: string,
  signIn: ServerSignIn,
  work: (client: Client) => Promise<Result>,
): Promise<Result> {
  const client = new Client({ name: 'orbisk-agent', version: '1.0.0' });
  const transport = new StreamableHTTPClientTransport(new URL(address), { authProvider: signIn, fetch: fetchInTime() });
  try {
    await client.connect(transport, { timeout: PATIENCE_MS });
    return await work(client);
  } finally {
    await client.close();
  }
}

/** Whether the server lets us in. If not, `signIn.address` is where the user lets us in. */
export async function isLetIn(address: string, signIn: ServerSignIn): Promise<boolean> {
  try {
    await withServer(address, signIn, (client) => client.ping({ timeout: PATIENCE_MS }));
    return true;
  } catch (error) {
    if (error instanceof UnauthorizedError && signIn.address) return false;
    throw error;
  }
}

/** Ends a sign-in with the code that the user came back with. */
export async function takeCode(address: string, signIn: ServerSignIn, code: string): Promise<void> {
  await auth(signIn, { serverUrl: address, authorizationCode: code, fetchFn: fetchInTime() });
}

export interface ToolAnswer {
  readonly tool: string;
  readonly text: string;
}

/** Calls the first tool that only reads and asks for nothing: the scripted agent cannot judge what others would do. */
export function askServer(address: string, signIn: ServerSignIn): Promise<ToolAnswer> {
  return withServer(address, signIn, async (client) => {
    const { tools } = await client.listTools(undefined, { timeout: PATIENCE_MS });
    const harmless = tools.find(
      ({ annotations, inputSchema }) => annotations?.readOnlyHint && !inputSchema.required?.length,
    );
    if (!harmless) return { tool: 'tools', text: tools.map(({ name }) => name).join(', ') };
    const { content } = await client.callTool({ name: harmless.name }, undefined, { timeout: PATIENCE_MS });
    const texts = (content as { type: string; text?: string }[]).flatMap(({ text }) => text ?? []);
    return { tool: harmless.name, text: texts.join('\n') };
  });
}
