import type { SlideEditorMessage, SlideEditorMessages } from '#contract/frames/slide-editor.ts';

/** Speaks to the editor's page, which has this one in a frame. */
export function tellHost<Type extends keyof SlideEditorMessages>(
  type: Type,
  payload?: SlideEditorMessages[Type],
): void {
  parent.postMessage({ type, payload }, location.origin);
}

/** Only the page around this one is heard, no frame inside a slide. */
export function listenToHost(onMessage: (message: SlideEditorMessage) => void): () => void {
  const listen = ({ source, data }: MessageEvent<unknown>) => {
    if (source === parent && data && typeof data === 'object' && 'type' in data) onMessage(data as SlideEditorMessage);
  };
  addEventListener('message', listen);
  return () => removeEventListener('message', listen);
}
