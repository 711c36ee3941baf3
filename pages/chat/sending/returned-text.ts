type TakeText = (text: string) => void;

/** On screen now, the newest last. */
const composers = new Set<TakeText>();
let waiting = '';

/** Lets a composer take back the texts that could not be sent, until the returned function is called. */
export function takeReturnedTexts(take: TakeText): () => void {
  composers.add(take);
  if (waiting) take(waiting);
  waiting = '';
  return () => void composers.delete(take);
}

/**
 * Gives a text back to the user. The composer that sent the first message of a chat is gone by then, and the one that
 * takes its place comes with the next drawing of the page.
 */
export function returnText(text: string): void {
  setTimeout(() => {
    const newest = [...composers].at(-1);
    if (newest) newest(text);
    else waiting = text;
  });
}
