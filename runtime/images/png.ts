import { crc32, deflateSync, inflateSync } from 'node:zlib';

/** Four bytes for each dot: red, green, blue, alpha. */
export type Bitmap = { readonly width: number; readonly height: number; readonly data: Buffer };

const SIGNATURE = Buffer.from('89504e470d0a1a0a', 'hex');
const CHANNELS: Record<number, number> = { 0: 1, 2: 3, 3: 1, 4: 2, 6: 4 };

export function isPng(file: Buffer) {
  return file.subarray(0, 8).equals(SIGNATURE);
}

export function pngSize(file: Buffer) {
  return { width: file.readUInt32BE(16), height: file.readUInt32BE(20) };
}

/** Reads files with 8 bits for each channel, as Chromium and all common programs write them. */
export function decodePng(file: Buffer): Bitmap {
  const { width, height } = pngSize(file);
  const [depth, color, , , interlace] = file.subarray(24, 29);
  const channels = CHANNELS[color!]!;
  if (depth !== 8 || interlace) throw new Error('This kind of PNG is not supported');
  const parts: Buffer[] = [];
  const chunks = new Map<string, Buffer>();
  for (let at = 8; at < file.length; at += file.readUInt32BE(at) + 12) {
    const type = file.toString('latin1', at + 4, at + 8);
    const data = file.subarray(at + 8, at + 8 + file.readUInt32BE(at));
    if (type === 'IDAT') parts.push(data);
    else chunks.set(type, data);
  }
  const rows = unfilter(inflateSync(Buffer.concat(parts)), width * channels, height, channels);
  const data = Buffer.alloc(width * height * 4, 255);
  const palette = chunks.get('PLTE');
  const alphas = chunks.get('tRNS');
  for (let dot = 0; dot < width * height; dot++) {
    const from = dot * channels;
    const to = dot * 4;
    if (color === 3) {
      palette!.copy(data, to, rows[from]! * 3, rows[from]! * 3 + 3);
      data[to + 3] = alphas?.[rows[from]!] ?? 255;
    } else if (channels < 3) {
      data.fill(rows[from]!, to, to + 3);
      if (channels === 2) data[to + 3] = rows[from + 1]!;
    } else rows.copy(data, to, from, from + channels);
  }
  return { width, height, data };
}

/** Each row says how it differs from its neighbours. */
function unfilter(raw: Buffer, rowLength: number, height: number, step: number) {
  const rows = Buffer.alloc(rowLength * height);
  for (let y = 0; y < height; y++) {
    const filter = raw[y * (rowLength + 1)];
    for (let x = 0; x < rowLength; x++) {
      const at = y * rowLength + x;
      const left = x >= step ? rows[at - step]! : 0;
      const up = y ? rows[at - rowLength]! : 0;
      const corner = x >= step && y ? rows[at - rowLength - step]! : 0;
      const predicted = [0, left, up, (left + up) >> 1, paeth(left, up, corner)][filter!]!;
      rows[at] = raw[y * (rowLength + 1) + 1 + x]! + predicted;
    }
  }
  return rows;
}

function paeth(left: number, up: number, corner: number) {
  const guess = left + up - corner;
  const [toLeft, toUp, toCorner] = [Math.abs(guess - left), Math.abs(guess - up), Math.abs(guess - corner)] as const;
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}

export function encodePng({ width, height, data }: Bitmap) {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 6], 8);
  const raw = Buffer.alloc((width * 4 + 1) * height);
  for (let y = 0; y < height; y++) data.copy(raw, y * (width * 4 + 1) + 1, y * width * 4, (y + 1) * width * 4);
  return Buffer.concat([
    SIGNATURE,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(raw)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const size = Buffer.alloc(4);
  size.writeUInt32BE(data.length);
  const sum = Buffer.alloc(4);
  sum.writeUInt32BE(crc32(body));
  return Buffer.concat([size, body, sum]);
}
