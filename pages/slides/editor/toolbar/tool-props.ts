import type { SlideEditorCommand, SlideElementStyles } from '#contract/frames/slide-editor.ts';

/** What a tool shows of the element that is edited, and how it changes that. */
export interface ToolProps {
  readonly shown: Partial<SlideElementStyles>;
  readonly disabled: boolean;
  readonly onCommand: (command: SlideEditorCommand) => void;
}
