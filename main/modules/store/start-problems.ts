import type { InterfaceLanguage } from '#contract/records/settings.ts';
import { logger } from '#main/utils/logger.ts';

type Texts = Readonly<Record<InterfaceLanguage, string>>;

const problems = new Map<string, Texts>();

/** Remembers what went wrong before there is a window to show it in. */
export function noteStartProblem(texts: Texts, error: unknown) {
  if (problems.has(texts.en)) return;
  problems.set(texts.en, texts);
  logger.error({ msg: `[Storage] ${texts.en}`, error });
}

/** What the user should hear about, in one text; empty when all went well. */
export const describeStartProblems = (language: InterfaceLanguage) =>
  [...problems.values()].map((texts) => texts[language]).join('\n');
