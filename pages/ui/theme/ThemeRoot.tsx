import { ThemeProvider } from 'next-themes';
import { useLayoutEffect, type ReactNode } from 'react';
import { tokenStyleSheet } from './tokens.ts';
import { useThemeMode } from './use-theme-mode.ts';
import './global.css';

/** The ground of every page: design tokens and the theme class on the root element. */
export function ThemeRoot({ children }: { readonly children: ReactNode }) {
  return (
    // The provider's script is for pages drawn by a server; as a data block it is left alone.
    <ThemeProvider attribute="class" storageKey="theme" scriptProps={{ type: 'application/json' }}>
      <style href="design-tokens" precedence="low">
        {tokenStyleSheet()}
      </style>
      <ThemeClass />
      {children}
    </ThemeProvider>
  );
}

/** The provider sets the class only after the first paint. */
function ThemeClass() {
  const { isDark } = useThemeMode();
  useLayoutEffect(() => {
    document.documentElement.classList.toggle('dark', isDark);
    document.documentElement.classList.toggle('light', !isDark);
  }, [isDark]);
  return null;
}
