interface Fence {
  readonly language: string;
  readonly code: string;
  /** Whether more of it may follow. */
  readonly isOpen: boolean;
}

const FENCE = /^ {0,3}(`{3,}(?=[^`\n]*\n)|~{3,})[ \t]*([^\s`]*)[^\n]*\n([^]*)$/;

/** The code of a block between its marks, as far as it has come; nothing for a block that is none. */
export function readFence(block: string, isGrowing: boolean): Fence | undefined {
  const [, fence = '', language = '', body = ''] = FENCE.exec(block) ?? [];
  if (!fence) return undefined;
  const end = new RegExp(`(?:^|\\n) {0,3}${fence.charAt(0)}{${fence.length},}[ \\t]*\\s*$`).exec(body);
  // The half of an end that has arrived is no code.
  const half = new RegExp(`(^|\\n) {0,3}${fence.charAt(0)}{1,${fence.length - 1}}$`);
  const open = body.replace(isGrowing ? half : /\n$/, '');
  return { language, code: end ? body.slice(0, end.index) : open, isOpen: isGrowing && !end };
}

export const isHtml = ({ language }: Fence): boolean => /^html$/i.test(language);
