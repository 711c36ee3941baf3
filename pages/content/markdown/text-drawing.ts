import { createElement, Fragment, type ReactNode } from 'react';
import { Definitions, NO_DEFINITIONS } from './definitions.ts';
import type { BlockToDraw } from './MarkdownText.tsx';
import { splitMarkdownBlocks } from './split-markdown-blocks.ts';

export interface DrawnGroup {
  readonly key: number;
  readonly contents: readonly ReactNode[];
  /** About how high it will be, until it has been on screen. */
  readonly height: number;
}

interface DrawnBlock {
  readonly text: string;
  readonly isGrowing: boolean;
  readonly definitions: string;
  readonly content: ReactNode;
}

/** Time that one frame has for drawing; a text that is opened may take longer. */
const SLICE = 5;
const FIRST_SLICE = 40;
/** A block that is costly to draw rests this many times as long before it is drawn again. */
const REST = 3;
const GROUP_LENGTH = 2000;

/**
 * The drawn state of one text. Splits only the end of a growing text, draws only what has changed, and spreads a lot of
 * text over several frames.
 */
export class TextDrawing {
  readonly #drawBlock: (block: BlockToDraw) => ReactNode;
  readonly #listeners = new Set<() => void>();
  #text = '';
  #isGrowing = true;
  #definitions = NO_DEFINITIONS;
  #blocks: readonly string[] = [];
  #drawn: DrawnBlock[] = [];
  #groups: readonly DrawnGroup[] = [];
  #timer?: ReturnType<typeof setTimeout>;
  #restsUntil = 0;

  constructor(drawBlock: (block: BlockToDraw) => ReactNode, text: string, isGrowing: boolean) {
    this.#drawBlock = drawBlock;
    this.#take(text, isGrowing);
    this.#draw(FIRST_SLICE);
  }

  readonly getGroups = (): readonly DrawnGroup[] => this.#groups;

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
    const known = isGrowing && text.startsWith(this.#text) ? this.#settledBlocks() : [];
    const length = known.reduce((sum, block) => sum + block.length, 0);
    this.#blocks = [...known, ...splitMarkdownBlocks(text.slice(length))];
    this.#definitions = isGrowing ? NO_DEFINITIONS : new Definitions(this.#blocks);
    const { notes } = this.#definitions;
    if (notes) this.#blocks = [...this.#blocks, notes];
    this.#text = text;
    this.#isGrowing = isGrowing;
  }

  /** More text can still change the last two blocks: a list goes on after a blank line, a line becomes a table. */
  #settledBlocks(): readonly string[] {
    const filled = this.#blocks.flatMap((block, index) => (block.trim() ? [index] : []));
    return this.#blocks.slice(0, filled.at(-2) ?? 0);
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
    let firstChanged = length;
    let isComplete = true;
    for (let index = 0; index < length; index += 1) {
      if (this.#isDrawn(index)) continue;
      if (firstChanged < index && performance.now() - start > limit) {
        isComplete = false;
        break;
      }
      firstChanged = Math.min(firstChanged, index);
      this.#drawn[index] = this.#drawOne(index);
    }
    if (isComplete && firstChanged === length && this.#drawn.length === length) return;
    if (isComplete) this.#drawn.length = length;
    this.#group(firstChanged);
    const spent = performance.now() - start;
    this.#restsUntil = spent > limit && isComplete ? performance.now() + REST * spent : 0;
    if (!isComplete) this.#timer = setTimeout(this.#step, SLICE);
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
    return {
      text,
      isGrowing,
      definitions,
      content: createElement(
        Fragment,
        { key: index },
        this.#drawBlock({ text, index, isGrowing, definitions, numberOf }),
      ),
    };
  }

  #group(firstChanged: number): void {
    const kept = this.#groups.findLastIndex(({ key }) => key <= firstChanged);
    const groups = this.#groups.slice(0, Math.max(0, kept));
    let key = this.#groups[kept]?.key ?? 0;
    while (key < this.#drawn.length) {
      let end = key;
      for (let size = 0; end < this.#drawn.length && size < GROUP_LENGTH; end += 1)
        size += this.#drawn[end]?.text.length ?? 0;
      const blocks = this.#drawn.slice(key, end);
      groups.push({ key, contents: blocks.map(({ content }) => content), height: heightOf(blocks) });
      key = end;
    }
    this.#groups = groups;
  }
}

function heightOf(blocks: readonly DrawnBlock[]): number {
  const lines = blocks.reduce((sum, { text }) => sum + text.split('\n').length / 2 + text.length / 80, 0);
  return Math.round(lines * 24);
}
