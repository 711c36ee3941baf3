import { createElement, Fragment, type ReactNode } from 'react';
import { Definitions, AWAITED_DEFINITIONS } from './definitions.ts';
import type { BlockToDraw } from './MarkdownText.tsx';
import { splitMarkdownBlocks } from './split-markdown-blocks.ts';

interface DrawnGroup {
  /** The place of its first block. */
  readonly start: number;
  readonly contents: readonly ReactNode[];
  /** About how high it will be, until it has been on screen; the last group has none, it is still being written. */
  readonly height?: number;
}

interface DrawnBlock {
  readonly text: string;
  readonly isGrowing: boolean;
  readonly definitions?: string;
  readonly content: ReactNode;
}

/** Milliseconds that one frame has for drawing; a text that is opened may take longer. */
const SLICE = 5;
const FIRST_SLICE = 40;
/** A block that is costly to draw rests this many times as long before it is drawn again. */
const REST = 3;
const GROUP_LENGTH = 4000;

/**
 * The drawn state of one text. Splits only the end of a growing text, draws only what has changed, and spreads a lot of
 * text over several frames.
 */
export class TextDrawing {
  readonly #drawBlock: (block: BlockToDraw) => ReactNode;
  readonly #listeners = new Set<() => void>();
  #text = '';
  #isGrowing = true;
  #definitions: typeof AWAITED_DEFINITIONS = AWAITED_DEFINITIONS;
  #blocks: string[] = [];
  #drawn: DrawnBlock[] = [];
  /** Blocks before this one are drawn as they should be. */
  #settled = 0;
  #groups: readonly DrawnGroup[] = [];
  #timer?: ReturnType<typeof setTimeout>;
  #restsUntil = 0;

  constructor(drawBlock: (block: BlockToDraw) => ReactNode, text: string, isGrowing: boolean) {
    this.#drawBlock = drawBlock;
    this.#take(text, isGrowing);
    this.#draw(FIRST_SLICE);
  }

  get groups(): readonly DrawnGroup[] {
    return this.#groups;
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  show(text: string, isGrowing: boolean): void {
    this.#take(text, isGrowing);
    if (this.#timer === undefined) this.#step();
  }

  pause(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  #take(text: string, isGrowing: boolean): void {
    if (text === this.#text && isGrowing === this.#isGrowing) return;
    const { kept, length } = isGrowing && text.startsWith(this.#text) ? this.#unchangedByMore() : { kept: 0, length: 0 };
    this.#blocks.splice(kept, Infinity, ...splitMarkdownBlocks(text.slice(length)));
    this.#settled = Math.min(this.#settled, kept);
    this.#definitions = isGrowing ? AWAITED_DEFINITIONS : new Definitions(this.#blocks);
    const { notes } = this.#definitions;
    if (notes) this.#blocks.push(notes);
    this.#text = text;
    this.#isGrowing = isGrowing;
  }

  /** More text can still change the last two blocks: a list goes on after a blank line, a line becomes a table. */
  #unchangedByMore(): { kept: number; length: number } {
    let { length } = this.#text;
    let kept = this.#blocks.length;
    for (let filled = 0; kept > 0 && filled < 2; ) {
      kept -= 1;
      const block = this.#blocks[kept] ?? '';
      length -= block.length;
      if (block.trim()) filled += 1;
    }
    return { kept, length };
  }

  readonly #step = (): void => {
    this.#timer = undefined;
    const wait = this.#restsUntil - performance.now();
    if (wait > 0) this.#timer = setTimeout(this.#step, wait);
    else this.#draw(SLICE);
  };

  #draw(limit: number): void {
    const start = performance.now();
    const { length } = this.#blocks;
    let firstChanged = Infinity;
    let index = this.#settled;
    for (; index < length; index += 1) {
      if (this.#isDrawn(index)) continue;
      if (firstChanged < index && performance.now() - start > limit) break;
      firstChanged = Math.min(firstChanged, index);
      this.#drawn[index] = this.#drawOne(index);
    }
    this.#settled = index;
    if (index === length && this.#drawn.length > length) {
      this.#drawn.length = length;
      firstChanged = Math.min(firstChanged, length - 1);
    }
    if (firstChanged === Infinity) return;
    this.#group(Math.max(0, firstChanged));
    const spent = performance.now() - start;
    if (index < length) this.#timer = setTimeout(this.#step, SLICE);
    else this.#restsUntil = spent > limit ? performance.now() + REST * spent : 0;
    for (const listener of this.#listeners) listener();
  }

  #isDrawn(index: number): boolean {
    const drawn = this.#drawn[index];
    const text = this.#blocks[index] ?? '';
    return (
      drawn !== undefined &&
      drawn.text === text &&
      drawn.isGrowing === this.#isLastOfGrowing(index) &&
      drawn.definitions === this.#definitions.for(text)
    );
  }

  #isLastOfGrowing(index: number): boolean {
    return this.#isGrowing && index === this.#blocks.length - 1;
  }

  #drawOne(index: number): DrawnBlock {
    const text = this.#blocks[index] ?? '';
    const isGrowing = this.#isLastOfGrowing(index);
    const definitions = this.#definitions.for(text);
    const { numberOf } = this.#definitions;
    const drawing = this.#drawBlock({ text, index, isGrowing, definitions, numberOf });
    return { text, isGrowing, definitions, content: createElement(Fragment, { key: index }, drawing) };
  }

  #group(firstChanged: number): void {
    const kept = this.#groups.findLastIndex(({ start }) => start <= firstChanged);
    const groups = this.#groups.slice(0, Math.max(0, kept));
    let start = this.#groups[kept]?.start ?? 0;
    while (start < this.#drawn.length) {
      let end = start;
      for (let size = 0; end < this.#drawn.length && size < GROUP_LENGTH; end += 1)
        size += this.#drawn[end]?.text.length ?? 0;
      const blocks = this.#drawn.slice(start, end);
      const height = end < this.#drawn.length ? heightOf(blocks) : undefined;
      groups.push({ start, contents: blocks.map(({ content }) => content), height });
      start = end;
    }
    this.#groups = groups;
  }
}

const LINE_HEIGHT = 25;
const LINE_LENGTH = 90;

function heightOf(blocks: readonly DrawnBlock[]): number {
  const lines = blocks.reduce((sum, { text }) => sum + text.split('\n').length / 2 + text.length / LINE_LENGTH, 0);
  return Math.round(lines * LINE_HEIGHT);
}
