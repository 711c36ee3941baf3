import { StyleProvider } from '@ant-design/cssinjs';
import { ConfigProvider, theme } from 'antd';
import enUS from 'antd/locale/en_US';
import zhCN from 'antd/locale/zh_CN';
import type { ReactNode } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { controlTheme } from './control-theme.ts';
import { useThemeMode } from './use-theme-mode.ts';

const CONTROL_THEMES = {
  light: { ...controlTheme('light'), algorithm: theme.defaultAlgorithm },
  dark: { ...controlTheme('dark'), algorithm: theme.darkAlgorithm },
};

/** Look and language of the `antd` controls. Pages without any, such as the tab strip, start sooner without it. */
export function ControlTheme({ children }: { readonly children: ReactNode }) {
  const { isDark } = useThemeMode();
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
