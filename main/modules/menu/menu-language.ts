import { isEn } from '#main/config/env.ts';
import { getDesktopConfig } from '#main/modules/store/settings-store.ts';

function isEnglish(): boolean {
  try {
    return getDesktopConfig().language === 'en';
  } catch {
    return isEn;
  }
}

export type MenuText = (english: string, chinese: string) => string;

/** Picks labels in the language that is stored now. */
export function getMenuText(): MenuText {
  const english = isEnglish();
  return (englishText, chineseText) => (english ? englishText : chineseText);
}
