import { defineActing } from '#inject/agent-page/acting.ts';
import { defineAiming } from '#inject/agent-page/aiming.ts';
import type { AgentPage } from '#inject/agent-page/agent-page.ts';
import { defineCovering } from '#inject/agent-page/covering.ts';
import { defineFinding } from '#inject/agent-page/finding.ts';
import { defineReading } from '#inject/agent-page/reading.ts';
import type { Answer, Send } from './page-call.ts';

export const WORLD_NAME = 'agent';
const SCRIPT = [defineFinding, defineAiming, defineActing, defineReading, defineCovering]
  .map((define) => `(${String(define)})();`)
  .join('\n');
/** Each document has worlds of its own, and another one may have come since the last call. */
const IS_GONE = /Cannot find context|No frame|agentPage is not defined/i;

/** Another page has taken the place of the one that was asked. Nobody knows whether that one still did it. */
export const WAS_REPLACED = /navigated or closed/i;

/** Our world in the page that is shown, or in one of its frames. It doesn't wait until the page has loaded. */
export class PageWorld {
  readonly #frameId: string | undefined;
  #id: number | undefined;

  constructor(frameId?: string) {
    this.#frameId = frameId;
  }

  async #enter(send: Send): Promise<number> {
    if (this.#id !== undefined) return this.#id;
    const frameId = this.#frameId ?? (await send('Page.getFrameTree')).frameTree.frame.id;
    const { executionContextId } = await send('Page.createIsolatedWorld', { frameId, worldName: WORLD_NAME });
    await send('Runtime.evaluate', { contextId: executionContextId, expression: SCRIPT });
    return (this.#id = executionContextId as number);
  }

  /** What the expression gives, as the protocol describes it. */
  async evaluate(send: Send, expression: string, options: object = {}): Promise<Answer> {
    for (let isLast = false; ; isLast = true) {
      try {
        const contextId = await this.#enter(send);
        return readAnswer(await send('Runtime.evaluate', { expression, contextId, ...options }));
      } catch (error) {
        if (isLast || !IS_GONE.test(String(error))) throw error;
        this.#id = undefined;
      }
    }
  }

  async run<Name extends keyof AgentPage>(send: Send, name: Name, args: Parameters<AgentPage[Name]>) {
    const expression = `agentPage.${name}(...${JSON.stringify(args)})`;
    // Only a click gives a page the rights that come with one.
    const { value } = await this.evaluate(send, expression, { returnByValue: true, userGesture: name === 'click' });
    return value as ReturnType<AgentPage[Name]>;
  }
}

/** An error of ours says all in its message; its stack is nobody's business. */
export function readAnswer({ result, exceptionDetails }: Answer): Answer {
  if (!exceptionDetails) return result as Answer;
  const { description = exceptionDetails.text } = exceptionDetails.exception ?? {};
  throw new Error(
    String(description)
      .replace(/^\w*Error: /, '')
      .replace(/\n {4}at .*$/s, ''),
  );
}
