import { Lexer } from 'marked';
import { endsInFormula } from './reads-as-formula.ts';

/**
 * Cuts a text into blocks that can be drawn one by one: what belongs to one element stays in one block. Together the
 * blocks give the text back.
 */
export function splitMarkdownBlocks(text: string): string[] {
  const blocks: string[] = [];
  let open: OpenElement | undefined;
  let isInFormula = false;
  for (const segment of cutSegments(text)) {
    if (isInFormula) {
      append(blocks, blocks.length - 1, segment);
      isInFormula = !segment.includes('\\]');
      continue;
    }
    if (open) {
      append(blocks, blocks.length - 1, segment);
      open = afterSegment(open, segment);
      continue;
    }
    const formula = openFormula(blocks);
    if (formula >= 0 && closesFormula(segment)) {
      append(blocks, formula, segment);
      continue;
    }
    const note = continuedNote(blocks, segment);
    if (note >= 0) {
      append(blocks, note, segment);
      continue;
    }
    blocks.push(segment);
    open = openElement(segment);
    isInFormula = !CODE.test(segment) && endsInFormula(segment);
  }
  return blocks;
}

/** Quotes and lists inside each other without end: parsers take minutes for them, and nobody writes such a text. */
const ENDLESS = /^(?:[ \t]*(?:>|(?:[-*+]|\d+[.)])[ \t])){50}/m;

export function nestsWithoutEnd(text: string): boolean {
  return ENDLESS.test(text);
}

function cutSegments(text: string): string[] {
  if (nestsWithoutEnd(text)) return [text];
  try {
    let end = 0;
    // The lexer turns a blank at the end into a line break: only its lengths are exact.
    return new Lexer({ gfm: true }).blockTokens(text, []).map(({ raw }) => text.slice(end, (end += raw.length)));
  } catch (error) {
    console.warn('[parseIncompleteMD] The lexer failed:', error);
    return [text];
  }
}

/** Puts a segment at the end of a block, with the blank ones that stand between them. */
function append(blocks: string[], index: number, segment: string): void {
  blocks.push(blocks.splice(index).join('') + segment);
}

interface OpenElement {
  readonly name: string;
  readonly depth: number;
}

/** Elements that may hold blank lines, and with them several blocks of markdown. */
const CONTAINERS =
  /^(?:think|deliver[-_]assets|genui-[\w-]+|details|div|section|center|blockquote|table|ul|ol|dl|picture)$/;
const TAG = /<(\/?)([a-z][\w-]*)\b[^<>]*?(\/?)>/gi;
const CODE = /^ {0,3}(?:```|~~~)|^(?: {4}|\t)/;
const INLINE_CODE = /(`+)[^`](?:[^]*?[^`])?\1(?!`)/g;

function tagsOf(segment: string) {
  if (!segment.includes('<') || CODE.test(segment)) return [];
  return [...segment.replace(INLINE_CODE, '').matchAll(TAG)].map(([, closing, name = '', selfClosing]) => ({
    name: name.toLowerCase().replace('_', '-'),
    step: closing ? -1 : selfClosing ? 0 : 1,
  }));
}

/** Within a sentence it is only named. */
const SCRIPT = /^ {0,3}<script\b/im;

/** The first element of a segment that goes on behind it. */
function openElement(segment: string): OpenElement | undefined {
  const tags = tagsOf(segment);
  for (const { name, step } of tags) {
    if (step !== 1 || !(CONTAINERS.test(name) || (name === 'script' && SCRIPT.test(segment)))) continue;
    const depth = tags.reduce((sum, tag) => (tag.name === name ? sum + tag.step : sum), 0);
    if (depth > 0) return { name, depth };
  }
  return undefined;
}

function afterSegment({ name, depth }: OpenElement, segment: string): OpenElement | undefined {
  const left = tagsOf(segment).reduce((sum, tag) => (tag.name === name ? sum + tag.step : sum), depth);
  return left > 0 ? { name, depth: left } : undefined;
}

const dollarPairs = (text: string) => text.split('$$').length - 1;

/** The place of the last block when it is a display formula without its end, else -1. */
function openFormula(blocks: readonly string[]): number {
  const index = blocks.findLastIndex((block) => block.trim());
  const block = blocks[index]?.trimStart();
  return block?.startsWith('$$') && dollarPairs(block) % 2 ? index : -1;
}

function closesFormula(segment: string): boolean {
  const text = segment.trim();
  return text === '$$' || (text.endsWith('$$') && !text.startsWith('$$') && dollarPairs(text) === 1);
}

const NOTE = /(?:^|\n) {0,3}\[\^[^\]\s]+\]:/;

/** The place of the last block when a segment is a further paragraph of its footnote, else -1. */
function continuedNote(blocks: readonly string[], segment: string): number {
  if (!/^(?: {4}|\t)\s*\S/.test(segment)) return -1;
  const index = blocks.findLastIndex((block) => block.trim());
  const block = blocks[index] ?? '';
  return !CODE.test(block) && NOTE.test(block) ? index : -1;
}
