import { nativeTheme } from 'electron';

/** What a window shows until its page paints: the theme's own background, so that nothing flashes. */
export const getBackgroundColor = (isDark = nativeTheme.shouldUseDarkColors) => (isDark ? '#1a1a1a' : '#ffffff');
