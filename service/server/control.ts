import { z } from 'zod';
import type { AgentEvent, AgentNotifyData } from '#contract/records/agent-event.ts';
import type { ChatStatus } from '#contract/records/chat.ts';
import { textStreamSchema } from '../agent/stream-text.ts';
import { get, type Operations, post } from './operation.ts';
import type { Service } from '../start-service.ts';
import type { NewMessage } from '../store/chat-store.ts';
import { CONTROL_PATH } from './caller.ts';
import { plannedTroubleSchema } from './troubles.ts';

/** What a test can do to the service, for tests that run it as a process of its own. */
export function controlOperations(service: Omit<Service, 'origin' | 'environment'>): Operations {
  const control = {
    'sign-in': post({}, () => service.signIn(), 'open'),
    push: post({ event: z.looseObject({ type: z.int() }) }, ({ event }) => service.push(event as AgentEvent), 'open'),
    stream: post(textStreamSchema.shape, (stream) => ({ msg_id: service.stream(stream).msg_id }), 'open'),
    'add-chat': post(
      {
        chat: z.looseObject({}).default({}),
        messages: z.array(z.looseObject({ msg_type: z.int(), msg_content: z.string() })).default([]),
      },
      ({ chat, messages }) => service.addChat(chat, messages as unknown as NewMessage[]),
      'open',
    ),
    trouble: post(plannedTroubleSchema.shape, (trouble) => service.plan(trouble), 'open'),
    'clear-troubles': post({}, () => service.clearTroubles(), 'open'),
    'leave-team': post({ workspace_id: z.int() }, (body) => service.cloud.workspaces.lose(body.workspace_id), 'open'),
    'set-clock': post(
      { time: z.iso.datetime({ local: true }) },
      (body) => service.setClock(new Date(body.time)),
      'open',
    ),
    release: post({ version: z.string().regex(/^\d+\.\d+\.\d+/) }, ({ version }) => service.release(version), 'open'),
    status: post(
      { chat_id: z.int(), status: z.int() },
      ({ chat_id: id, status, ...more }) => service.cloud.feed.status(id, status as ChatStatus, more),
      'open',
    ),
    notify: post(
      { chat_id: z.int(), data: z.looseObject({ type: z.int() }) },
      ({ chat_id: id, data }) => service.cloud.feed.notify(id, data as AgentNotifyData),
      'open',
    ),
    'slow-down': post({ milliseconds: z.int().min(0) }, (body) => service.slowDown(body.milliseconds), 'open'),
    switches: post(
      { hasAnnouncements: z.boolean().optional(), hasExperts: z.boolean().optional(), isBusy: z.boolean().optional() },
      (switches) => Object.assign(service.cloud.switches, switches),
      'open',
    ),
    cut: post({ outage: z.int().min(0).default(0) }, ({ outage }) => service.cut(outage), 'open'),
    pace: post(
      {
        characters: z.int().positive().optional(),
        chunkDelay: z.number().optional(),
        stepDelay: z.number().optional(),
        toolLimit: z.number().optional(),
      },
      (pace) => Object.assign(service.pace, pace),
      'open',
    ),
    requests: get(
      ({ query }) =>
        service.requests.slice(Number(query.get('from') ?? 0)).map(({ body, query: sent, ...request }) => ({
          ...request,
          query: Object.fromEntries(sent),
          body: body.toString(),
        })),
      'open',
    ),
  };
  return Object.fromEntries(Object.entries(control).map(([name, operation]) => [CONTROL_PATH + name, operation]));
}
