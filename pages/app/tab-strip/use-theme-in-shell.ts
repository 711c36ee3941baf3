import { useEffect } from 'react';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';

/** Tells the shell of the theme, whichever page it was chosen on: it opens windows and tabs in its colours. */
export function useThemeInShell(): void {
  const { isDark, isSystem } = useThemeMode();
  const chosen = isDark ? 'dark' : 'light';
  const theme = isSystem ? 'system' : chosen;
  useEffect(() => void desktopAPI.setTheme(theme), [theme]);
}
