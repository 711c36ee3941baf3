import { useTheme } from 'next-themes';
import type { ThemeName } from './tokens.ts';

interface ThemeMode {
  readonly isDark: boolean;
  readonly isSystem: boolean;
  readonly systemTheme: ThemeName;
  readonly setTheme: (theme: ThemeName | 'system') => void;
}

/** The theme that the page shows, and the user's choice behind it. */
export function useThemeMode(): ThemeMode {
  const { theme, resolvedTheme, systemTheme = 'light', setTheme } = useTheme();
  return { isDark: resolvedTheme === 'dark', isSystem: theme === 'system', systemTheme, setTheme };
}
