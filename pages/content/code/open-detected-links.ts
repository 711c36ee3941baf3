import type { editor } from 'monaco-editor/editor';
import { openUrl } from '#pages/core/open-url.ts';

/** Ctrl or Cmd and a click open a web address that the editor found in the text. */
export function openDetectedLinks(codeEditor: editor.ICodeEditor): void {
  codeEditor.onMouseDown(({ event, target }) => {
    const isLink = target.element?.className.includes('detected-link');
    if (!isLink || !target.range || !(event.ctrlKey || event.metaKey)) return;
    const model = codeEditor.getModel();
    // The pressed element holds only the part that stands on its line of the screen.
    const link = model
      ?.getDecorationsInRange(target.range)
      .find(({ options }) => options.inlineClassName?.startsWith('detected-link'));
    const address = link && model?.getValueInRange(link.range).trim();
    if (!address || !/^https?:\/\//.test(address)) return;
    event.preventDefault();
    event.stopPropagation();
    openUrl(address);
  });
}
