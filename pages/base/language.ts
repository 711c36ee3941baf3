/** The languages of the text tables; a chat keeps its own. */
export const AppLanguage = { EN: 'en', ZH_HANS: 'zh-Hans' } as const;
export type AppLanguage = (typeof AppLanguage)[keyof typeof AppLanguage];

const CHINESE_CODES = ['zh-hans', 'zh-cn', 'zh'];

let language = 'en';

/** The language of the interface as the shell gives it: "en" or "zh". */
export function getLanguage(): string {
  return language;
}

export function setLanguage(code: string) {
  language = code;
}

export function isChineseLanguage(code: string | null | undefined): boolean {
  return CHINESE_CODES.includes((code ?? '').toLowerCase());
}

/** The primary language that an Accept-Language header prefers: "zh" for "zh-CN,zh;q=0.9,en;q=0.8". */
export function parseAcceptLanguage(header: string | null | undefined): string {
  if (!header) return 'en';
  const entries = header.split(',').map((entry) => {
    const [name = '', quality = ''] = entry.split(';');
    const weight = quality ? Number.parseFloat(quality.split('=')[1] ?? '') : 1;
    return { name: name.trim(), weight: Number.isNaN(weight) ? 0 : weight };
  });
  const preferred = entries.toSorted((a, b) => b.weight - a.weight)[0]?.name ?? '';
  return (preferred.split('-')[0] ?? '').toLowerCase();
}
