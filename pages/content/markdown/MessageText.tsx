import type { ReactNode } from 'react';
import { drawBlock } from './draw-block.tsx';
import { MarkdownText, type BlockToDraw } from './MarkdownText.tsx';

interface MessageTextProps {
  readonly children: string;
  readonly isGrowing: boolean;
  readonly isForeign: boolean;
}

export function MessageText({ children, isGrowing, isForeign }: MessageTextProps) {
  return (
    <MarkdownText draw={isForeign ? drawForeignBlock : drawBlock} isGrowing={isGrowing}>
      {children}
    </MarkdownText>
  );
}

/** Without a place in the message its HTML pages are code, too. */
function drawForeignBlock(block: BlockToDraw): ReactNode {
  return drawBlock({ ...block, index: undefined, isForeign: true });
}
