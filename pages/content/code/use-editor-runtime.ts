import { useEffect, useState, useSyncExternalStore, type RefObject } from 'react';
import { useThemeMode } from '#pages/ui/use-theme-mode.ts';
import { LazyLibrary } from '../lazy-library.ts';

export type EditorRuntime = typeof import('./editor-runtime.ts');

const editorLibrary = new LazyLibrary(() => import('./editor-runtime.ts'));

/** The program of the code editor, as soon as the box has been in view. All editors of a page have the same colours. */
export function useEditorRuntime(box: RefObject<Element | null>, theme?: string): EditorRuntime | undefined {
  const { isDark } = useThemeMode();
  const colours = theme ?? (isDark ? 'vs-dark' : 'light');
  const [isSeen, setIsSeen] = useState(false);
  const runtime = useSyncExternalStore(editorLibrary.subscribe, editorLibrary.get);

  useEffect(() => {
    if (isSeen || !box.current) return undefined;
    const observer = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
      setIsSeen(true);
      void editorLibrary.load();
    });
    observer.observe(box.current);
    return () => observer.disconnect();
  }, [box, isSeen]);

  useEffect(() => runtime?.editor.setTheme(colours), [runtime, colours]);
  return isSeen ? runtime : undefined;
}
