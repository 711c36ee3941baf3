import { loadTexts } from '#pages/base/translate.ts';

await loadTexts('en');
