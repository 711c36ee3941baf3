import type { editor } from 'monaco-editor/editor';
import { openUrl } from '#pages/core/open-url.ts';

/** What looks for addresses, and what brings the first of them its worker. */
const LINK_FINDERS = ['editor.linkDetector', 'editor.contrib.unicodeHighlighter'];

/** Ctrl or Cmd and a click open a web address that the editor found in the text. */
export function openDetectedLinks(codeEditor: editor.ICodeEditor): void {
  // By itself the editor would begin to look when the page rests, which one that an answer streams into may never do.
  for (const id of LINK_FINDERS) codeEditor.getContribution(id);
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
