import { drawBlock } from './draw-block.tsx';
import { MarkdownText } from './MarkdownText.tsx';

interface MessageTextProps {
  readonly children: string;
  readonly isGrowing: boolean;
}

export function MessageText({ children, isGrowing }: MessageTextProps) {
  return (
    <MarkdownText draw={drawBlock} isGrowing={isGrowing}>
      {children}
    </MarkdownText>
  );
}
