/** Texts with Chinese characters are answered in Chinese, all others in English. */
export const isChineseText = (text: string): boolean => /[\u3400-\u9fff]/.test(text);
