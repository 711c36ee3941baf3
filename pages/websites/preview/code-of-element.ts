import type { PickedElement } from '#contract/frames/picked-element.ts';
import type { CodeHighlight } from '#pages/core/store/slices/studio-slice.ts';

/** The line of code behind an element, if the site was built with such notes; `distPath` is where the built site lies. */
export function codeOfElement({ attributes }: PickedElement, distPath = ''): CodeHighlight | undefined {
  const { 'data-component-path': path, 'data-component-line': line, 'data-component-name': name } = attributes;
  if (!path || !line) return undefined;
  const project = distPath.replace(/\/dist$/, '').replace(/^\/workspace(\/|$)/, '');
  const [firstClass] = (attributes.class ?? '').split(' ');
  return {
    filePath: project ? `${project}/${path}` : path,
    lineNumber: parseInt(line, 10),
    matchText: firstClass || (name ? `<${name}` : ''),
  };
}
