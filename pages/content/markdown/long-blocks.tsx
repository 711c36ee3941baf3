import type { Nodes } from 'hast';
import { memo, type ReactNode } from 'react';
import { drawMarkdown } from './draw-markdown.tsx';
import type { BlockToDraw } from './MarkdownText.tsx';

// A block is drawn as a whole whenever it grows. One that has become long is drawn in pieces, of which only the last
// still changes.
const PIECE_LENGTH = 1000;

const TABLE = /^(\|[^\n]*\n\|[-|: \t]+\n)([^]+)$/;
const ITEM = /\n(?=(?:[-*+]|\d{1,9}[.)])[ \t])/;

/** Joins neighbours until a piece is long enough; more text never changes an earlier piece. */
function piecesOf(parts: readonly string[]): string[] {
  const pieces: string[] = [];
  for (const part of parts) {
    const last = pieces.at(-1);
    if (last !== undefined && last.length < PIECE_LENGTH) pieces[pieces.length - 1] = `${last}\n${part}`;
    else pieces.push(part);
  }
  return pieces;
}

export function drawLongTable(block: BlockToDraw): ReactNode {
  const [, header = '', rows = ''] = TABLE.exec(block.text) ?? [];
  if (rows.length < 2 * PIECE_LENGTH) return undefined;
  const pieces = piecesOf(rows.trimEnd().split('\n'));
  return (
    <span className="table-out-box">
      <table dir="auto">
        <Piece {...block} text={header} isGrowing={false} tagName="thead" />
        {pieces.map((piece, index) => (
          <Piece
            key={index}
            {...block}
            text={header + piece}
            isGrowing={block.isGrowing && index === pieces.length - 1}
            tagName="tbody"
          />
        ))}
      </table>
    </span>
  );
}

export function drawLongList(block: BlockToDraw): ReactNode {
  const { text } = block;
  if (text.length < 3 * PIECE_LENGTH || !ITEM.test(`\n${text.slice(0, 12)}`)) return undefined;
  const items = text.split(ITEM);
  // Each piece counts on from its own first number.
  const first = Number.parseInt(text, 10);
  if (!items.every((item, index) => Number.isNaN(first) || Number.parseInt(item, 10) === first + index))
    return undefined;
  const pieces = piecesOf(items);
  return pieces.map((piece, index) => (
    <Piece key={index} {...block} text={piece} isGrowing={block.isGrowing && index === pieces.length - 1} />
  ));
}

interface PieceProps extends BlockToDraw {
  /** The one element of the piece that is wanted. */
  readonly tagName?: string;
}

const Piece = memo(function Piece({ tagName, ...block }: PieceProps) {
  return drawMarkdown(block, tagName ? (tree) => find(tree, tagName) : undefined);
});

function find(node: Nodes, tagName: string): Nodes | undefined {
  if (node.type === 'element' && node.tagName === tagName) return node;
  if (!('children' in node)) return undefined;
  for (const child of node.children) {
    const found = find(child, tagName);
    if (found) return found;
  }
  return undefined;
}
