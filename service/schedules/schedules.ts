import { Cron } from 'croner';
import dayjs from 'dayjs';
import { MessageType } from '#contract/records/message.ts';
import type { Agent } from '../agent/agent.ts';
import type { ChatFeed } from '../agent/chat-feed.ts';
import { Refusal } from '../server/operation.ts';
import type { StoredChat } from '../store/chat-store.ts';

/** What a chat does by itself, again and again. */
export interface Schedule {
  readonly instruction: string;
  /** Five cron fields, in the time of this machine. */
  readonly expression: string;
  readonly isPaused?: boolean;
  readonly notification?: boolean;
  /** When it was started last, by the clock. */
  readonly startedAt?: number;
}
export type ScheduledChat = StoredChat & { readonly schedule: Schedule };

const MINUTE = 60_000;

/** Starts each scheduled task at its minute, as long as the service runs. What it missed meanwhile is skipped. */
export class Schedules {
  readonly #feed: ChatFeed;
  readonly #agent: Agent;
  #timer: NodeJS.Timeout | undefined;
  /** How far tests have set the clock forward, or back. */
  #lead = 0;

  constructor(feed: ChatFeed, agent: Agent) {
    this.#feed = feed;
    this.#agent = agent;
  }

  find(jobId: number): ScheduledChat {
    const chat = this.#feed.chats.find(jobId);
    if (!chat?.schedule) throw new Refusal(`There is no scheduled task ${jobId}`);
    return chat as ScheduledChat;
  }

  /** A run is a chat of its own in the family of its task. */
  run(jobId: number): StoredChat {
    const { schedule, chat_type, chat_language, storage_type, model_option, ...job } = this.find(jobId);
    const run = this.#feed.chats.create({
      chat_type,
      chat_language,
      storage_type,
      model_option,
      workspaceId: job.workspaceId,
      workspace_dir: job.workspace_dir,
      backend_config: job.backend_config,
      selected_mcps: job.selected_mcps,
      expert_ids: job.expert_ids,
      expert_usage_mode: job.expert_usage_mode,
      instructions_text: job.instructions_text,
      parent_chat_id: jobId,
      chat_title: dayjs(this.#now()).format('YYYY-MM-DD HH:mm'),
      is_cron_chat: true,
      shown: false,
      selected: false,
    });
    this.#feed.message(run.chat_id, { msg_type: MessageType.User, msg_content: schedule.instruction });
    this.#agent.start({ chatId: run.chat_id, instruction: schedule.instruction });
    return run;
  }

  setClock(time: number): void {
    this.#lead = time - Date.now();
    this.watchClock();
  }

  watchClock(): void {
    clearTimeout(this.#timer);
    const now = this.#now();
    const minute = now - (now % MINUTE);
    for (const { chat_id: id, schedule } of this.#feed.chats.scheduled()) {
      const isDue = !schedule.isPaused && schedule.startedAt !== minute && isTime(schedule.expression, minute);
      if (!isDue) continue;
      this.#feed.chats.update(id, { schedule: { ...schedule, startedAt: minute } });
      this.run(id);
    }
    this.#timer = setTimeout(() => this.watchClock(), MINUTE - (now % MINUTE));
  }

  close(): void {
    clearTimeout(this.#timer);
  }

  #now(): number {
    return Date.now() + this.#lead;
  }
}

const isTime = (expression: string, minute: number) => new Cron(expression).match(new Date(minute));

/** Five fields that name a time which comes. */
export function isExpression(text: string): boolean {
  try {
    return text.trim().split(/\s+/).length === 5 && new Cron(text).nextRun() !== null;
  } catch {
    return false;
  }
}
