import { addedTo, extendText } from './growing-text.ts';

interface Reasoned {
  readonly msg_id?: number;
  readonly msg_content?: string;
  readonly thinking_content?: string;
  readonly thinking_duration_ms?: number;
  readonly extra_info?: { readonly thinking_content?: string; readonly thinking_duration_ms?: number };
}

/** A tag can arrive in two parts. */
const LONGEST_TAG = 40;

/**
 * While a message streams, it comes again and again, each time a little longer. What was made of it last is kept, and as
 * long as nothing but plain text is added, the rest goes behind it.
 */
let last = { reasoning: '', escaped: '', duration: 0, content: '', text: '', takesMore: false };

/** The text of a message with its reasoning in front, as the element that the markdown view knows. */
export function withThinkBlock(message: Reasoned): string {
  if (!message.msg_id) return '';
  const content = message.msg_content ?? '';
  const reasoning = message.thinking_content || message.extra_info?.thinking_content;
  if (!reasoning) return content;

  const duration = message.extra_info?.thinking_duration_ms || message.thinking_duration_ms || 0;
  const isSame = last.takesMore && duration === last.duration && addedTo(last.reasoning, reasoning) === '';
  const added = isSame ? addedTo(last.content, content) : undefined;
  if (added !== undefined && !added.includes('<')) {
    last = { ...last, content, text: extendText(last.text, added) };
    return last.text;
  }
  const escaped = escapeReasoning(reasoning);
  const text = `\n<think duration="${duration}" >\n${escaped}\n\n</think>\n\n${withoutThinkTags(content)}`;
  const takesMore = content.trim() !== '' && !content.slice(-LONGEST_TAG).includes('<');
  last = { reasoning, escaped, duration, content, text, takesMore };
  return text;
}

export function hasThinkBlock(text: string): boolean {
  return /<think(?:\s+duration="[^"]*")?\s*>[^]*<\/think>/.test(text);
}

/** Only finished reasoning has a duration. */
export function getThinkDurationSeconds(text: string): string | undefined {
  const milliseconds = Number(/<think\s+duration="(\d+)"\s*>/.exec(text)?.[1] ?? 0);
  return milliseconds > 0 ? (milliseconds / 1000).toFixed(2) : undefined;
}

/** The reasoning grows first, then the answer. */
function escapeReasoning(reasoning: string): string {
  const added = addedTo(last.reasoning, reasoning);
  const escaped = (added ?? reasoning).replaceAll('<', '&lt;').replaceAll('>', '&gt;');
  return added === undefined ? escaped : extendText(last.escaped, escaped);
}

const withoutThinkTags = (content: string): string =>
  content
    .replace(/<think[^>]*>[^]*?<\/think>/g, '')
    .replace(/<think[^>]*>/g, '')
    .replaceAll('</think>', '')
    .trimStart();
