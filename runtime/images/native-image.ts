import { existsSync, readFileSync } from 'node:fs';
import type { Part } from '../part.ts';
import { decodePng, encodePng, isPng, pngSize, type Bitmap } from './png.ts';

const NOTHING = { width: 0, height: 0 };

/** A picture, kept as the file it came from. Only PNG can be changed here. */
export class NativeImage implements Part<Electron.NativeImage> {
  readonly #file: Buffer;
  isMacTemplateImage = false;

  constructor(file: Buffer = Buffer.alloc(0)) {
    this.#file = isPng(file) || isJpeg(file) ? file : Buffer.alloc(0);
  }

  static createEmpty() {
    return new NativeImage().forElectron();
  }
  /** A file that is missing or no picture gives an empty image. */
  static createFromPath(file: string) {
    return new NativeImage(existsSync(file) ? readFileSync(file) : undefined).forElectron();
  }
  static createFromBuffer(file: Buffer) {
    return new NativeImage(file).forElectron();
  }
  static createFromDataURL(url: string) {
    return new NativeImage(Buffer.from(url.replace(/^.*?,/, ''), 'base64')).forElectron();
  }

  /** Electron's type has more members than we offer. */
  forElectron() {
    return this as unknown as Electron.NativeImage;
  }

  isEmpty() {
    return !this.#file.length;
  }
  getSize() {
    if (this.isEmpty()) return NOTHING;
    return isPng(this.#file) ? pngSize(this.#file) : jpegSize(this.#file);
  }
  getAspectRatio() {
    const { width, height } = this.getSize();
    return height ? width / height : 1;
  }
  toPNG() {
    if (!this.isEmpty() && !isPng(this.#file)) throw new Error('The runtime cannot turn a JPEG picture into PNG');
    return this.#file;
  }
  /** Blue, green, red, alpha for each dot. */
  toBitmap() {
    const { data } = decodePng(this.toPNG());
    for (let at = 0; at < data.length; at += 4) [data[at], data[at + 2]] = [data[at + 2]!, data[at]!];
    return data;
  }
  toDataURL() {
    return `data:image/${isPng(this.#file) ? 'png' : 'jpeg'};base64,${this.#file.toString('base64')}`;
  }
  isTemplateImage() {
    return this.isMacTemplateImage;
  }
  setTemplateImage(isTemplate: boolean) {
    this.isMacTemplateImage = isTemplate;
  }

  crop({ x, y, width, height }: Electron.Rectangle) {
    return this.#change((from) => copy(from, { width, height }, (column, row) => [x + column, y + row]));
  }
  /** With one side given, the other keeps the proportion. */
  resize({ width, height }: Electron.ResizeOptions) {
    const ratio = this.getAspectRatio();
    const newWidth = Math.round(width ?? (height ?? 0) * ratio);
    const size = { width: newWidth, height: Math.round(height ?? newWidth / ratio) };
    return this.#change((from) => {
      const scale = [from.width / size.width, from.height / size.height] as const;
      return copy(from, size, (column, row) => [Math.floor(column * scale[0]), Math.floor(row * scale[1])]);
    });
  }

  #change(change: (from: Bitmap) => Bitmap) {
    return new NativeImage(this.isEmpty() ? undefined : encodePng(change(decodePng(this.toPNG())))).forElectron();
  }
}

type Source = (column: number, row: number) => readonly [x: number, y: number];

function copy(from: Bitmap, { width, height }: Electron.Size, source: Source): Bitmap {
  const data = Buffer.alloc(width * height * 4);
  for (let row = 0; row < height; row++)
    for (let column = 0; column < width; column++) {
      const [x, y] = source(column, row);
      if (x < 0 || y < 0 || x >= from.width || y >= from.height) continue;
      const start = (y * from.width + x) * 4;
      from.data.copy(data, (row * width + column) * 4, start, start + 4);
    }
  return { width, height, data };
}

function isJpeg(file: Buffer) {
  return file.subarray(0, 3).equals(Buffer.from('ffd8ff', 'hex'));
}

function jpegSize(file: Buffer) {
  for (let at = 2; at + 9 < file.length; at += 2 + file.readUInt16BE(at + 2)) {
    const marker = file[at + 1]!;
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) return { width: file.readUInt16BE(at + 7), height: file.readUInt16BE(at + 5) };
  }
  return NOTHING;
}
