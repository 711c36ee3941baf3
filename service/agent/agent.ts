import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import type { ChatFeed } from './chat-feed.ts';
import { titleOf } from './chat-title.ts';
import { isChineseText } from './language.ts';
import { type Pace, pauseForStep } from './pace.ts';
import { type Tools, chooseScript } from './scripts.ts';
import { type Task, Turn } from './turn.ts';

const STOPPED_BY_SERVICE = {
  en: 'The service was stopped while this task was running. Choose “Retry” to run it again.',
  zh: '任务运行时服务已停止。点击“重试”可重新运行。',
};

/** The scripted agent: it runs at most one turn in each chat. */
export class Agent {
  readonly #feed: ChatFeed;
  readonly #pace: Pace;
  readonly #tools: Tools;
  readonly #runs = new Map<number, { readonly stop: AbortController; readonly ended: Promise<void> }>();

  constructor(feed: ChatFeed, pace: Pace, tools: Tools) {
    this.#feed = feed;
    this.#pace = pace;
    this.#tools = tools;
  }

  /** Begins to answer; a turn that still runs in the chat is stopped first. */
  start(task: Task): void {
    const { chatId } = task;
    const before = this.#runs.get(chatId);
    before?.stop.abort(new Error('A newer message came'));
    const stop = new AbortController();
    const ended = (before?.ended ?? Promise.resolve()).then(() => this.#run(task, stop.signal));
    this.#runs.set(chatId, { stop, ended });
  }

  /** Ends the turn of a chat without a word in it. */
  async abandon(chatId: number): Promise<void> {
    const run = this.#runs.get(chatId);
    run?.stop.abort(new Error('The task was stopped'));
    await run?.ended;
  }

  /** Ends the turn of a chat at the user's wish. */
  async stop(chatId: number, status: ChatStatus): Promise<void> {
    await this.abandon(chatId);
    if (status === ChatStatus.Finished) {
      this.#feed.message(chatId, { msg_type: MessageType.UserStopAgent, msg_content: '' });
    }
    this.#feed.status(chatId, status);
  }

  /** Answers the last instruction of a chat once more, in place of what came of it before. */
  retry(chatId: number): void {
    const messages = this.#feed.chats.messages(chatId);
    const asked = messages.findLastIndex(
      ({ msg_type: type }) => type === MessageType.User || type === MessageType.UserSelection,
    );
    const before = messages.slice(asked + 1).map((message) => message.msg_id);
    if (before.length) this.#feed.removeMessages(chatId, before);
    this.start({ chatId, instruction: messages[asked]?.msg_content ?? '', isRetry: true });
  }

  /** Chats whose turn ended with the service say so: nobody will ever finish them. */
  closeLostRuns(): void {
    const { chats } = this.#feed;
    const lost = [ChatStatus.Generating, ChatStatus.WaitBrowserTakeover].flatMap((status) => chats.withStatus(status));
    for (const chat of lost) {
      const messages = chats.messages(chat.chat_id);
      for (const message of messages) {
        const { tool_call: call } = message;
        if (call?.tool_call_status !== ToolCallStatus.Start) continue;
        chats.saveMessage({ ...message, tool_call: { ...call, tool_call_status: ToolCallStatus.Failed } });
      }
      const isChinese = messages.some((message) => isChineseText(message.msg_content));
      const text = STOPPED_BY_SERVICE[isChinese ? 'zh' : 'en'];
      chats.addMessage(chat.chat_id, { msg_type: MessageType.System, msg_content: text });
      this.#feed.status(chat.chat_id, ChatStatus.Error);
    }
  }

  /** Ends every turn without a word in its chat, as the service does when it stops. */
  async close(): Promise<void> {
    const runs = [...this.#runs.values()];
    for (const run of runs) run.stop.abort(new Error('closed'));
    await Promise.all(runs.map((run) => run.ended));
  }

  async #run(task: Task, signal: AbortSignal): Promise<void> {
    const { chatId, instruction } = task;
    const turn = new Turn(this.#feed, this.#pace, task, signal);
    try {
      this.#feed.status(chatId, ChatStatus.Generating);
      await pauseForStep(this.#pace, signal, 1 / 3);
      const chat = this.#feed.chats.find(chatId);
      if (chat && !chat.chat_title) this.#feed.title(chatId, titleOf(instruction));
      const script = chooseScript(turn);
      const status = (await script(turn, this.#tools)) ?? ChatStatus.Finished;
      const reason = status === ChatStatus.WaitInput ? { stop_biz_type: turn.stopReason } : {};
      this.#feed.status(chatId, status, reason);
    } catch (error) {
      if (signal.aborted) return;
      console.error('[agent]', error);
      this.#feed.status(chatId, ChatStatus.Error);
    } finally {
      if (this.#runs.get(chatId)?.stop.signal === signal) this.#runs.delete(chatId);
    }
  }
}
