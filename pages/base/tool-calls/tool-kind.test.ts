import { expect, test } from 'vitest';
import { ToolType } from '#contract/records/tool-type.ts';
import { getToolKind, ToolKind } from './tool-kind.ts';

const cases: [toolType: keyof typeof ToolType, kind: ToolKind][] = [
  ['ReadFile', ToolKind.File],
  ['Bash', ToolKind.Terminal],
  ['BrowserAgent', ToolKind.Browser],
  ['GetDataSourceDesc', ToolKind.Search],
  // The second family of file tools and the single browser steps count as terminal work.
  ['CCRead', ToolKind.Terminal],
  ['MultiStrReplace', ToolKind.Terminal],
  ['Navigate', ToolKind.Terminal],
];
for (const [name, kind] of cases) test(`${name}: ${kind}`, () => expect(getToolKind(ToolType[name])).toBe(kind));

test('no tool type: terminal', () => expect(getToolKind(null)).toBe(ToolKind.Terminal));
