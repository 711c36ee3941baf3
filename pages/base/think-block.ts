interface Reasoned {
  readonly msg_id?: number;
  readonly msg_content?: string;
  readonly thinking_content?: string;
  readonly thinking_duration_ms?: number;
  readonly extra_info?: { readonly thinking_content?: string; readonly thinking_duration_ms?: number };
}

/** The text of a message with its reasoning in front, as the element that the markdown view knows. */
export function withThinkBlock(message: Reasoned): string {
  if (!message.msg_id) return '';
  const content = message.msg_content ?? '';
  const reasoning = message.thinking_content || message.extra_info?.thinking_content;
  if (!reasoning) return content;

  const duration = message.extra_info?.thinking_duration_ms || message.thinking_duration_ms || 0;
  return `\n<think duration="${duration}" >\n${escapeReasoning(reasoning)}\n\n</think>\n\n${withoutThinkTags(content)}`;
}

export function hasThinkBlock(text: string): boolean {
  return /<think(?:\s+duration="[^"]*")?\s*>[^]*<\/think>/.test(text);
}

/** Only finished reasoning has a duration. */
export function getThinkDurationSeconds(text: string): string | undefined {
  const milliseconds = Number(/<think\s+duration="(\d+)"\s*>/.exec(text)?.[1] ?? 0);
  return milliseconds > 0 ? (milliseconds / 1000).toFixed(2) : undefined;
}

/** While a message streams, its reasoning comes again and again, each time a little longer or the same. */
let last = { reasoning: '', escaped: '' };

function escapeReasoning(reasoning: string): string {
  const known = reasoning.startsWith(last.reasoning) ? last : { reasoning: '', escaped: '' };
  const added = reasoning.slice(known.reasoning.length).replaceAll('<', '&lt;').replaceAll('>', '&gt;');
  last = { reasoning, escaped: known.escaped + added };
  return last.escaped;
}

function withoutThinkTags(content: string): string {
  // Nearly always, and long answers come fifty times a second.
  if (!content.includes('<think') && !content.includes('</think>')) return content.trim();
  return content
    .replace(/<think[^>]*>[^]*?<\/think>/g, '')
    .replace(/<think[^>]*>/g, '')
    .replaceAll('</think>', '')
    .trim();
}
