import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';

/** What each view of a step gets. */
export interface ToolCallViewProps {
  readonly data: ToolCallViewData;
  /** The language of the chat, which need not be that of the application. */
  readonly language: 'en' | 'zh-Hans';
  /** The view follows the running step: new text is typed out. A step that the user picked stands there at once. */
  readonly isDefaultTab: boolean;
  /** The agent still writes the call: the text of a file is there as far as it has come. */
  readonly isGrowing?: boolean;
}
