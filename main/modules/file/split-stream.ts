import type { Readable } from 'node:stream';

/** Longer pieces are cut: no answer could hold them, and a text has a greatest length. */
const MAX_PIECE = 16 * 1024 * 1024;

/** Hands on a stream piece by piece, without ever holding it whole. */
export function splitStream(stream: Readable, separator: string, onPiece: (piece: string) => void) {
  let waiting: string[] = [];
  let length = 0;
  const keep = (part: string) => {
    if (length < MAX_PIECE) waiting.push(part);
    length += part.length;
  };
  const finish = () => {
    if (length) onPiece(waiting.join(''));
    waiting = [];
    length = 0;
  };
  stream.setEncoding('utf8');
  stream.on('data', (block: string) => {
    const pieces = block.split(separator);
    const unfinished = pieces.pop() ?? '';
    for (const piece of pieces) {
      keep(piece);
      finish();
    }
    if (unfinished) keep(unfinished);
  });
  stream.on('end', finish);
}
