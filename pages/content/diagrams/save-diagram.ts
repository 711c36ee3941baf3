import { t } from '#pages/base/translate.ts';
import { downloadBlob } from '#pages/core/files/download.ts';
import { toast } from '#pages/core/toast.ts';
import type { DiagramPicture } from './draw-diagram.ts';

export function saveSvg({ svg }: DiagramPicture): void {
  downloadBlob(new Blob([svg], { type: 'image/svg+xml' }), 'mermaid-diagram.svg');
}

export function saveSource(code: string): void {
  downloadBlob(new Blob([code], { type: 'text/plain' }), 'mermaid-diagram.mermaid');
}

export async function savePng(picture: DiagramPicture, isDark: boolean): Promise<void> {
  try {
    downloadBlob(await toPng(picture, isDark ? '#1e1e1e' : '#ffffff'), 'mermaid-diagram.png');
  } catch (error) {
    console.error('Download PNG error:', error);
    toast.error(t('download_failed'));
  }
}

async function toPng({ address, width, height }: DiagramPicture, ground: string): Promise<Blob> {
  const image = new Image();
  // From a blob address, the canvas could not be read.
  image.src = address;
  await image.decode();
  const ratio = devicePixelRatio || 2;
  const canvas = new OffscreenCanvas(Math.ceil(width * ratio), Math.ceil(height * ratio));
  const context = canvas.getContext('2d');
  if (!context) throw new Error('There is no canvas of this size');
  context.scale(ratio, ratio);
  context.fillStyle = ground;
  context.fillRect(0, 0, width + 1, height + 1);
  context.drawImage(image, 0, 0, width, height);
  return canvas.convertToBlob({ type: 'image/png' });
}
