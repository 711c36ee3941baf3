import { bytesFromBase64 } from '../base64.ts';

const IMAGE_TYPES: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  svg: 'image/svg+xml',
  bmp: 'image/bmp',
  ico: 'image/x-icon',
};

/** Whether a path names a file of this machine, rather than something that a page can load by itself. */
export function isLocalPath(path: string): boolean {
  return !/^(https?:\/\/|data:)/.test(path);
}

/** An address that an image element can show; the path itself when its file cannot be read. */
export async function localImageToBlobUrl(path: string): Promise<string> {
  if (!isLocalPath(path)) return path;
  try {
    const { success, content } = await fileToolAPI.read({ file_path: path, encoding: 'base64' });
    if (!success || !content) return path;
    const extension = path.slice(path.lastIndexOf('.') + 1).toLowerCase();
    return URL.createObjectURL(new Blob([bytesFromBase64(content)], { type: IMAGE_TYPES[extension] ?? 'image/png' }));
  } catch (error) {
    console.error('Failed to load local image:', error);
    return path;
  }
}
