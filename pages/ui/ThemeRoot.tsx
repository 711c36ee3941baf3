import { StyleProvider } from '@ant-design/cssinjs';
import { ConfigProvider, theme } from 'antd';
import enUS from 'antd/locale/en_US';
import zhCN from 'antd/locale/zh_CN';
import { ThemeProvider } from 'next-themes';
import { useLayoutEffect, type ReactNode } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { controlTheme } from './control-theme.ts';
import { tokenStyleSheet } from './tokens.ts';
import { useThemeMode } from './use-theme-mode.ts';
import './global.css';

/** The ground of every page: design tokens, the theme class on the root element, look and language of the controls. */
export function ThemeRoot({ children }: { readonly children: ReactNode }) {
  return (
    // The provider's script is for pages drawn by a server; as a data block it is left alone.
    <ThemeProvider attribute="class" storageKey="theme" scriptProps={{ type: 'application/json' }}>
      <style href="design-tokens" precedence="low">
        {tokenStyleSheet()}
      </style>
      <ControlTheme>{children}</ControlTheme>
    </ThemeProvider>
  );
}

const CONTROL_THEMES = {
  light: { ...controlTheme('light'), algorithm: theme.defaultAlgorithm },
  dark: { ...controlTheme('dark'), algorithm: theme.darkAlgorithm },
};

function ControlTheme({ children }: { readonly children: ReactNode }) {
  const { isDark } = useThemeMode();
  // The provider sets the class only after the first paint.
  useLayoutEffect(() => {
    document.documentElement.classList.toggle('dark', isDark);
    document.documentElement.classList.toggle('light', !isDark);
  }, [isDark]);
  return (
    <StyleProvider layer>
      <ConfigProvider
        theme={CONTROL_THEMES[isDark ? 'dark' : 'light']}
        locale={isChineseLanguage(getLanguage()) ? zhCN : enUS}
        button={{ autoInsertSpace: false }}
      >
        {children}
      </ConfigProvider>
    </StyleProvider>
  );
}
