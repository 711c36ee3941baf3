import { useEffect, useSyncExternalStore, type RefObject } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { useHasComeIntoView } from '#pages/ui/scrolling/use-has-come-into-view.ts';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';
import { LazyLibrary } from '../lazy-library.ts';

export type EditorRuntime = typeof import('./editor-runtime.ts');

const editorLibrary = new LazyLibrary(async () => {
  // The editor takes its texts from here while it loads; the English ones are its own.
  if (isChineseLanguage(getLanguage())) await import('monaco-editor/nls/lang/zh-cn');
  return import('./editor-runtime.ts');
});

/** The program of the code editor, as soon as the box has been in view. All editors of a page have the same colours. */
export function useEditorRuntime(box: RefObject<Element | null>, theme?: string): EditorRuntime | undefined {
  const { isDark } = useThemeMode();
  const colours = theme ?? (isDark ? 'vs-dark' : 'light');
  const isSeen = useHasComeIntoView(box);
  const runtime = useSyncExternalStore(editorLibrary.subscribe, editorLibrary.get);

  useEffect(() => {
    if (isSeen) void editorLibrary.load();
  }, [isSeen]);
  useEffect(() => runtime?.editor.setTheme(colours), [runtime, colours]);
  return isSeen ? runtime : undefined;
}
