import { JSONParser, type ParsedElementInfo } from '@streamparser/json';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { extendText } from '#pages/base/growing-text.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { recordsOf, type Fields } from '#pages/base/read-fields.ts';
import { newArguments } from '#pages/chat/streaming/new-arguments.ts';

export interface WrittenArguments {
  readonly args: Fields;
  readonly isWhole: boolean;
}

/** The end of a piece that can't be read without the next one: half an escape, or half a character. */
const UNFINISHED = /(?:[\uD800-\uDBFF]|(?:\\ud[89ab][\da-f]{2})?(?:\\(?:u[\da-f]{0,3})?)?)$/i;

/**
 * Reads the arguments of a tool call while they are written. The text of a file is there as far as it has come. Half a
 * command or path would read like another one, so everything else waits for the end.
 */
export class GrowingArguments {
  #before?: ToolCall;
  /** None for what is no JSON: that shows when it is whole. */
  #parser?: JSONParser;
  #unread = '';
  #written?: WrittenArguments;
  /** The file's text, as long as it is open, with the record to which it belongs. */
  #open?: { readonly text: string; readonly show: (text: string) => Fields };

  /** Nothing as long as there is nothing to show. */
  read(call: ToolCall): WrittenArguments | undefined {
    const before = this.#before?.tool_call_id === call.tool_call_id ? this.#before : undefined;
    const { text, isAnew } = newArguments(call, before);
    this.#before = call;
    if (isAnew) this.#begin();
    const piece = this.#unread + text;
    const length = UNFINISHED.exec(piece)?.index ?? piece.length;
    this.#unread = piece.slice(length);
    this.#add(piece.slice(0, length));
    return this.#written;
  }

  #begin(): void {
    this.#unread = '';
    this.#written = undefined;
    this.#open = undefined;
    this.#parser = new JSONParser({ emitPartialTokens: true, emitPartialValues: true });
    this.#parser.onValue = this.#take;
    this.#parser.onError = this.#giveUp;
  }

  readonly #giveUp = () => {
    this.#parser = undefined;
    this.#open = undefined;
  };

  /** The text of a file doesn't go through the parser, which would put all of it together anew. */
  #add(piece: string): void {
    const text = this.#open ? (/^(?:[^"\\]+|\\.)*/s.exec(piece)?.[0] ?? '') : '';
    if (text) {
      const { isObject, data } = parseJsonOrObject(`["${text}"]`);
      if (isObject) this.#grow(String(data));
      else this.#giveUp();
    }
    const rest = piece.slice(text.length);
    if (rest && this.#parser?.isEnded === false) this.#parser.write(rest);
  }

  #grow(more: string): void {
    if (!this.#open) return;
    const { show } = this.#open;
    const text = extendText(this.#open.text, more);
    this.#open = { text, show };
    this.#written = { args: show(text), isWhole: false };
  }

  readonly #take = ({ key, value, parent, stack, partial }: ParsedElementInfo): void => {
    if (stack.length === 0) {
      if (!partial) this.#written = { args: value as Fields, isWhole: true };
      return;
    }
    const [, list, file] = stack;
    const isInList = stack.length === 3 && list?.key === 'files' && key === 'content';
    const isText = isInList || (stack.length === 1 && (key === 'content' || key === 'file_text'));
    if (!isText || typeof value !== 'string') return;

    const record = parent as Record<string, unknown>;
    if (!partial) {
      // The parser knows only how it began.
      record[key as string] = this.#open?.text ?? value;
      this.#open = undefined;
      return;
    }
    const show = (text: string): Fields => {
      const written = { ...record, [key as string]: text };
      if (!isInList) return written;
      return { ...(list.value as Fields), files: [...recordsOf(file?.value).slice(0, -1), written] };
    };
    this.#open = { text: '', show };
    if (value) this.#grow(value);
  };
}
