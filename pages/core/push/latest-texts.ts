/** Texts that grow at the same time: each answer can have reasoning and a tool call beside it. */
const MOST = 32;

/**
 * The reader of a connection and the page remember its long texts under the same ids, and forget the same ones: both put
 * them in through this, in the order in which they come.
 */
export function keepLatest<Text>(texts: Map<string, Text>, id: string, text: Text): void {
  texts.delete(id);
  texts.set(id, text);
  const [oldest] = texts.keys();
  if (texts.size > MOST && oldest !== undefined) texts.delete(oldest);
}
