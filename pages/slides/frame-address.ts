import type { SlideDeck } from '#contract/frames/slide-editor.ts';

/** Where the editor's page finds the frame with the slides of a deck. */
export function slideFrameAddress({ chatId, slides, paths }: SlideDeck): string {
  const [url = ''] = slides;
  const query = { url, slides: JSON.stringify(slides), chatId: String(chatId), paths: JSON.stringify(paths) };
  return `/ppt/interact?${new URLSearchParams(query).toString()}`;
}

const readTexts = (json: string | null): string[] | undefined => {
  try {
    const texts: unknown = JSON.parse(json ?? '');
    return Array.isArray(texts) ? texts.map(String) : undefined;
  } catch {
    return undefined;
  }
};

/** A list that can't be read leaves the first slide. */
export function readFrameAddress(search: string): SlideDeck {
  const query = new URLSearchParams(search);
  const url = query.get('url');
  return {
    chatId: Number(query.get('chatId')) || 0,
    slides: url ? (readTexts(query.get('slides')) ?? [url]) : [],
    paths: readTexts(query.get('paths')) ?? [],
  };
}
