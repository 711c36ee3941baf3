import { z } from 'zod';
import type { ReceivedRequest } from './request.ts';

/**
 * What goes wrong with a request, on demand:
 * - a number is an HTTP status, "html" a page as a proxy in between sends it, "no answer" leaves the caller waiting,
 *   "cut off" ends its connection;
 * - "half json" and "lost answer" let the operation happen and damage or swallow its answer;
 * - `status_code` is a refusal of the agent API, `code` one of the user service.
 */
export const troubleSchema = z.union([
  z.int().min(400).max(599),
  z.enum(['html', 'half json', 'no answer', 'cut off', 'lost answer']),
  z.object({ status_code: z.int(), status_msg: z.string().default('') }),
  z.object({ code: z.int(), message: z.string().default('') }),
]);
export type Trouble = z.input<typeof troubleSchema>;

export const plannedTroubleSchema = z.object({
  /** End of the path that it befalls; every request without one. */
  path: z.string().default(''),
  trouble: troubleSchema,
  /** How many requests; 0 until the troubles are cleared. */
  times: z.int().min(0).default(1),
});
export type PlannedTrouble = z.input<typeof plannedTroubleSchema>;

export class Troubles {
  #planned: { path: string; trouble: Trouble; left: number }[] = [];

  plan(trouble: PlannedTrouble): void {
    const { times, ...planned } = plannedTroubleSchema.parse(trouble);
    this.#planned.push({ ...planned, left: times || Infinity });
  }

  clear(): void {
    this.#planned = [];
  }

  /** The trouble that befalls this request, if any; each counts down. */
  take(request: ReceivedRequest): Trouble | undefined {
    const planned = this.#planned.find(({ path, left }) => left > 0 && request.path.endsWith(path));
    if (planned) planned.left -= 1;
    return planned?.trouble;
  }
}

/** The damaged answer; nothing when there is none to send. `answer` runs the operation. */
export async function suffer(trouble: Trouble, answer: () => Promise<Response>): Promise<Response | undefined> {
  if (trouble === 'no answer') return undefined;
  if (trouble === 'cut off') throw new Error('The connection was cut');
  if (trouble === 'lost answer') {
    await answer();
    return undefined;
  }
  if (trouble === 'half json') {
    const text = await (await answer()).text();
    return new Response(text.slice(0, text.length / 2), { headers: { 'content-type': 'application/json' } });
  }
  if (trouble === 'html') {
    return new Response('<!doctype html><title>Sign in to the network</title><h1>Welcome to the guest Wi-Fi</h1>', {
      headers: { 'content-type': 'text/html' },
    });
  }
  if (typeof trouble === 'number') {
    return Response.json({ base_resp: { status_code: trouble, status_msg: '' } }, { status: trouble });
  }
  if ('code' in trouble) return Response.json(userServiceEnvelope(trouble.code, trouble.message ?? '', null));
  return Response.json({ base_resp: trouble });
}

export const userServiceEnvelope = (code: number, message: string, data: unknown) => ({
  statusInfo: { code, message, serviceTime: Date.now() },
  data,
});
