import { z } from 'zod';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import type { ChatFeed } from './chat-feed.ts';
import { pause } from './pace.ts';

export const textStreamSchema = z.object({
  chat_id: z.int(),
  text: z.string().min(1),
  /** Chunks each second, whatever their size. */
  rate: z.number().positive().default(50),
  /** Characters that each chunk adds. */
  characters: z.int().positive().default(14),
  /** Characters that the first chunk brings at once. */
  start: z.int().min(0).default(0),
});
export type TextStream = z.input<typeof textStreamSchema>;

/** Streams a given text into a chat at an exact rate, for measurements. The message's id comes at once. */
export function streamText(
  feed: ChatFeed,
  stream: TextStream,
  signal: AbortSignal,
): { msg_id: number; ended: Promise<void> } {
  const { chat_id: chatId, text, rate, characters, start } = textStreamSchema.parse(stream);
  const message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
  feed.status(chatId, ChatStatus.Generating);

  const write = async () => {
    const begun = performance.now();
    const chunks = Math.max(1, Math.ceil((text.length - start) / characters));
    for (let index = 0; index < chunks; index++) {
      // Counted from the beginning, so that a late timer does not slow the whole stream down.
      const early = begun + (index * 1000) / rate - performance.now();
      if (early > 0) await pause(early, signal);
      const shown = text.slice(0, start + (index + 1) * characters);
      feed.chunk({ ...message, msg_content: shown, timestamp: feed.chats.now() }, index, index === chunks - 1);
    }
    feed.complete({ ...message, msg_content: text, timestamp: feed.chats.now() });
    feed.status(chatId, ChatStatus.Finished);
  };
  return {
    msg_id: message.msg_id,
    ended: write().catch((error: unknown) => {
      if (!signal.aborted) throw error;
    }),
  };
}
