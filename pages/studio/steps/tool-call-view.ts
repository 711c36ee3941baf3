import type { ChatMessage } from '#contract/records/message.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/parse-tool-call.ts';

/** What each view of a step gets. */
export interface ToolCallViewProps {
  /** The message, with arguments and result as records where they were JSON. */
  readonly data: ToolCallViewData<ChatMessage>;
  /** The language of the chat, which need not be that of the application. */
  readonly language: 'en' | 'zh-Hans';
  /** The view follows the running step: new text is typed out. A step that the user picked stands there at once. */
  readonly isDefaultTab: boolean;
}
