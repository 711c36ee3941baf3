import { AppLanguage } from '#pages/base/language.ts';
import { loadTexts, type TextKey, tIn } from '#pages/base/translate.ts';

// These screens speak Chinese, whatever language the user has chosen for the rest.
await loadTexts(AppLanguage.ZH_HANS);

export const chinese = (key: TextKey) => tIn(AppLanguage.ZH_HANS, key);
