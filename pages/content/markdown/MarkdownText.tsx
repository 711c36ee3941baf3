import { memo, useEffect, useLayoutEffect, useState, useSyncExternalStore, type ReactNode } from 'react';
import { TextDrawing, type DrawnGroup } from './text-drawing.ts';

export interface BlockToDraw {
  readonly text: string;
  /** The place among the blocks of a message; blocks inside others have none. */
  readonly index?: number;
  /** Whether the text goes on after this block, or may end in the middle of it. */
  readonly isGrowing: boolean;
  /** Targets of links and footnotes that the block names, as markdown. */
  readonly definitions?: string;
  readonly numberOf?: (label: string) => number | undefined;
  /** Whether "<" and ">" were escaped before the text became markdown, in its code too. */
  readonly isEscaped?: boolean;
}

interface MarkdownTextProps {
  readonly children: string;
  readonly isGrowing: boolean;
  readonly draw: (block: BlockToDraw) => ReactNode;
}

/** A text drawn block by block: while it grows, only its end is drawn again. */
export function MarkdownText({ children: text, isGrowing, draw }: MarkdownTextProps) {
  const [drawing] = useState(() => new TextDrawing(draw, text, isGrowing));
  const groups = useSyncExternalStore(drawing.subscribe, drawing.getGroups);
  useLayoutEffect(() => drawing.show(text, isGrowing), [drawing, text, isGrowing]);
  useEffect(() => () => drawing.pause(), [drawing]);
  return groups.map((group) => <Group key={group.key} group={group} isAlone={groups.length === 1} />);
}

/** What has settled stays as it is; what is out of view costs no layout. */
const Group = memo(function Group({ group, isAlone }: { readonly group: DrawnGroup; readonly isAlone: boolean }) {
  return (
    <div
      className={isAlone ? undefined : 'message-group'}
      style={isAlone ? undefined : { containIntrinsicBlockSize: `auto ${group.height}px` }}
    >
      {group.contents}
    </div>
  );
});
