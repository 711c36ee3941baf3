import type { editor } from 'monaco-editor/editor';

const NEAR = 10;

/** Keeps the end of a text in view until the user scrolls up, and again once they are back there. */
export function followEnd(codeEditor: editor.ICodeEditor): () => void {
  let isFollowing = true;
  const showEnd = () => {
    if (isFollowing) codeEditor.setScrollTop(codeEditor.getScrollHeight());
  };
  const listeners = [
    codeEditor.onDidScrollChange(({ scrollTop, scrollHeight, scrollTopChanged, scrollHeightChanged }) => {
      if (scrollTopChanged && !scrollHeightChanged)
        isFollowing = scrollTop + codeEditor.getLayoutInfo().height >= scrollHeight - NEAR;
    }),
    codeEditor.onDidContentSizeChange(showEnd),
    codeEditor.onDidLayoutChange(showEnd),
  ];
  showEnd();
  return () => listeners.forEach((listener) => listener.dispose());
}
