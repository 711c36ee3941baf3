import { z } from 'zod';
import type { ReceivedRequest } from './request.ts';

/**
 * Who may ask: a signed-in user, anyone with a right signature (before sign-in), or anyone at all (the shell's own
 * requests and what a browser loads).
 */
export type Access = 'user' | 'signed' | 'open';

export interface Operation {
  readonly method: 'GET' | 'POST';
  readonly access: Access;
  /** Answers the payload, or a whole `Response` where the answer is not JSON. */
  readonly run: (body: unknown, request: ReceivedRequest) => unknown;
}

/** Operations by path. A path without a leading "/" stands under the agent API. */
export type Operations = Readonly<Record<string, Operation>>;

export const AGENT_API = '/trelvo/api/v1/';

/** A request that was understood and is refused: the caller gets the code and the message. */
export class Refusal extends Error {
  readonly code: number;
  constructor(message: string, code = 1) {
    super(message);
    this.code = code;
  }
}

/** An operation that takes a JSON record with these fields; further fields are let through. */
export function post<Fields extends z.ZodRawShape>(
  fields: Fields,
  run: (body: z.infer<z.ZodObject<Fields, z.core.$loose>>, request: ReceivedRequest) => unknown,
  access: Access = 'user',
): Operation {
  const schema = z.looseObject(fields);
  return {
    method: 'POST',
    access,
    run: (body, request) => {
      const read = schema.safeParse(body);
      if (!read.success) throw new Refusal(z.prettifyError(read.error));
      return run(read.data, request);
    },
  };
}

export function get(run: (request: ReceivedRequest) => unknown, access: Access = 'user'): Operation {
  return { method: 'GET', access, run: (_body, request) => run(request) };
}
