import { JSONParser } from '@streamparser/json';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { recordsOf, type Fields } from '#pages/base/read-fields.ts';
import { newArguments } from '#pages/chat/streaming/new-arguments.ts';

/**
 * Reads the arguments of a tool call while they are written. The text of a file is there as far as it has come. Half a
 * command or path would read like another one, so everything else waits for the end.
 */
export class GrowingArguments {
  #before?: ToolCall;
  #parser = new JSONParser();
  /** Half a character at the end, whose other half is still to come. */
  #half = '';
  #known?: Fields;
  #isWhole = false;

  /** Nothing as long as there is nothing to show. */
  read(call: ToolCall): { readonly args: Fields; readonly isWhole: boolean } | undefined {
    const before = this.#before?.tool_call_id === call.tool_call_id ? this.#before : undefined;
    const { text, isAnew } = newArguments(call, before);
    this.#before = call;
    if (isAnew) this.#begin();
    this.#add(text);
    return this.#known && { args: this.#known, isWhole: this.#isWhole };
  }

  #begin(): void {
    this.#half = '';
    this.#known = undefined;
    this.#isWhole = false;
    this.#parser = new JSONParser({ emitPartialTokens: true, emitPartialValues: true });
    this.#parser.onValue = ({ key, value, parent, stack }) => {
      if (stack.length === 0) {
        this.#isWhole = true;
        this.#known = value as Fields;
      }
      const [, list, file] = stack;
      const isText = typeof value === 'string' && value !== '';
      if (!isText || !parent) return;
      if (stack.length === 1 && (key === 'content' || key === 'file_text')) {
        this.#known = { ...(parent as Fields), [key]: wholeCharacters(value) };
      } else if (stack.length === 3 && list?.key === 'files' && key === 'content') {
        const written = { ...(parent as Fields), content: wholeCharacters(value) };
        this.#known = { ...(list.value as Fields), files: [...recordsOf(file?.value).slice(0, -1), written] };
      }
    };
    // What is no JSON shows when it is whole.
    this.#parser.onError = () => {};
  }

  #add(text: string): void {
    const all = this.#half + text;
    const whole = wholeCharacters(all);
    this.#half = all.slice(whole.length);
    if (whole && !this.#parser.isEnded) this.#parser.write(whole);
  }
}

function wholeCharacters(text: string): string {
  const last = text.charCodeAt(text.length - 1);
  return last >= 0xd800 && last < 0xdc00 ? text.slice(0, -1) : text;
}
