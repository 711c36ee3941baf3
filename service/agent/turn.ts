import { randomUUID } from 'node:crypto';
import { ChatStatus, StopBizType } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage, type MessageAttachment, type SearchItem } from '#contract/records/message.ts';
import { ToolCallStatus, type ToolCall } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ChatFeed } from './chat-feed.ts';
import { isChineseText } from './language.ts';
import { type Pace, pauseForChunk, pauseForStep } from './pace.ts';

export interface Said {
  /** Reasoning that comes before the text. */
  readonly thinking?: string;
  /** Sources by the number under which the text cites them. */
  readonly sources?: Readonly<Record<string, SearchItem>>;
}

export interface Step {
  readonly name: string;
  readonly type: ToolType;
  readonly args: object;
  /** What the user reads, if the tool has no name of its own. */
  readonly title?: string;
  /** A sentence above the step. */
  readonly text?: string;
}

/** What the agent was asked, and where. */
export interface Task {
  readonly chatId: number;
  readonly instruction: string;
  /** The same instruction failed before. */
  readonly isRetry?: boolean;
  /** The message in which another agent gave the task on. */
  readonly parentId?: number;
}

/** A step that ended badly, with a result of its own to show. */
export class StepFailure extends Error {
  readonly result: unknown;
  constructor(result: unknown) {
    super('The step failed');
    this.result = result;
  }
}

/** One answer of the agent to one instruction: what a script can do in its chat. */
export class Turn {
  readonly chatId: number;
  readonly instruction: string;
  readonly isRetry: boolean;
  readonly isChinese: boolean;
  readonly signal: AbortSignal;
  readonly feed: ChatFeed;
  /** What the user is to do when the turn ends by waiting for them. */
  stopReason: StopBizType = StopBizType.HumanInput;
  readonly #pace: Pace;
  readonly #parentId: number | undefined;

  constructor(feed: ChatFeed, pace: Pace, { chatId, instruction, isRetry, parentId }: Task, signal: AbortSignal) {
    this.feed = feed;
    this.#pace = pace;
    this.chatId = chatId;
    this.instruction = instruction;
    this.isRetry = isRetry ?? false;
    this.isChinese = isChineseText(instruction);
    this.signal = signal;
    this.#parentId = parentId;
  }

  /** The text in the language of the instruction. */
  inLanguage(english: string, chinese: string): string {
    return this.isChinese ? chinese : english;
  }

  #addMessage(fields: Pick<ChatMessage, 'msg_content' | 'tool_call'>): ChatMessage {
    const place = { msg_type: MessageType.Agent, parent_msg_id: this.#parentId };
    return this.feed.chats.addMessage(this.chatId, { ...place, ...fields });
  }

  /** Writes a message the way a model does: piece by piece, each chunk with the whole text so far. */
  async say(text: string, { thinking, sources }: Said = {}): Promise<void> {
    const { chats } = this.feed;
    let message = this.#addMessage({ msg_content: '' });
    let index = 0;
    const write = async (fields: Partial<ChatMessage>, finish = false) => {
      message = { ...message, ...fields, timestamp: chats.now() };
      this.feed.chunk(message, index++, finish);
      await pauseForChunk(this.#pace, this.signal);
    };

    try {
      const start = Date.now();
      for (const part of growing(thinking ?? '', this.#pace.characters)) await write({ thinking_content: part });
      const thought = thinking ? { thinking_duration_ms: Date.now() - start } : {};
      const cited = sources ? { search_results: sources, extra_info: { search_items: sources } } : {};
      for (const part of growing(text, this.#pace.characters)) await write({ msg_content: part, ...thought, ...cited });
      await write({}, true);
    } finally {
      this.feed.complete(message);
    }
  }

  /** Writes the call of a tool piece by piece, as it does with text, and shows the step while it runs and its result. */
  async step<Result>(
    step: Step,
    work: (call: ToolCall, messageId: number) => Result | Promise<Result>,
  ): Promise<Result> {
    const call: ToolCall = {
      tool_call_id: randomUUID(),
      tool_call_name: step.name,
      tool_type: step.type,
      tool_call_args: JSON.stringify(step.args),
      display_text: step.title,
      tool_call_status: ToolCallStatus.Start,
      start_at: this.feed.chats.now(),
    };
    const message = this.#addMessage({ msg_content: step.text ?? '', tool_call: call });
    const write = async () => {
      const parts = [...growing(JSON.stringify(step.args), this.#pace.characters)];
      for (const [index, part] of parts.entries()) {
        const isWhole = index === parts.length - 1;
        this.feed.chunk({ ...message, tool_call: { ...call, tool_call_args: part } }, index, isWhole);
        if (!isWhole) await pauseForChunk(this.#pace, this.signal);
      }
    };
    const end = (status: ToolCallStatus, result: unknown) => {
      const data = typeof result === 'string' ? result : JSON.stringify(result ?? {});
      const ended = { ...call, tool_call_status: status, tool_call_result_data: data };
      this.feed.complete({ ...message, tool_call: ended, timestamp: this.feed.chats.now() });
    };
    try {
      await write();
      const result = await work(call, message.msg_id);
      end(ToolCallStatus.Finished, result);
      return result;
    } catch (error) {
      end(ToolCallStatus.Failed, error instanceof StepFailure ? error.result : { error: String(error) });
      throw error;
    }
  }

  /** The moment that a step in the cloud takes. */
  pause(): Promise<void> {
    return pauseForStep(this.#pace, this.signal);
  }

  /** A step that runs in the cloud: it takes a moment, and its result is known. */
  cloudStep<Result>(step: Step, result: Result): Promise<Result> {
    return this.step(step, async () => {
      await this.pause();
      return result;
    });
  }

  /** Another agent works on a part of the task. What it says and does stands below the step that called it. */
  subAgentStep<Result>(name: string, prompt: string, work: (agent: Turn) => Promise<Result>): Promise<Result> {
    const args = { subagent_type: name, prompt };
    return this.step({ name: 'inner.basic.Task.v1', type: ToolType.NameBasedToolType, args }, (_call, parentId) =>
      work(new Turn(this.feed, this.#pace, { chatId: this.chatId, instruction: prompt, parentId }, this.signal)),
    );
  }

  /** A step that fails, and the task with it. */
  async failStep(step: Step, error: string): Promise<ChatStatus> {
    const failing = this.step(step, async () => {
      await this.pause();
      throw new StepFailure({ error });
    });
    await failing.catch(() => this.signal.throwIfAborted());
    return ChatStatus.Error;
  }

  /** Asks the user; the script returns this status, and the next message is the answer. */
  async ask(question: string): Promise<ChatStatus> {
    await this.cloudStep({ name: 'ask_human', type: ToolType.AskHuman, args: { question } }, {});
    return ChatStatus.WaitInput;
  }

  /** Hands files over at the end of a task. */
  deliver(attachments: MessageAttachment[]): void {
    this.feed.message(this.chatId, { msg_type: MessageType.File, msg_content: '', attachments });
  }
}

/** The text so far, again and again, until it is whole. Surrogate pairs stay together. */
function* growing(text: string, characters: number): Generator<string> {
  const signs = Array.from(text);
  let shown = '';
  for (let at = 0; at < signs.length; at += characters) {
    shown += signs.slice(at, at + characters).join('');
    yield shown;
  }
}
