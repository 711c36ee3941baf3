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
  avif: 'image/avif',
};
/** Far more than a photograph has. */
const MAX_IMAGE_SIZE = 50 * 1024 * 1024;

/** Whether a path names a file of this machine, rather than something that a page can load by itself. */
export function isLocalPath(path: string): boolean {
  return !/^(https?:\/\/|data:)/.test(path);
}

/** An address that an image element can show; the path itself when its file cannot be read. */
export async function localImageToBlobUrl(path: string): Promise<string> {
  const type = IMAGE_TYPES[path.slice(path.lastIndexOf('.') + 1).toLowerCase()];
  if (!isLocalPath(path) || !type) return path;
  try {
    const image = { file_path: path, encoding: 'base64', max_size: MAX_IMAGE_SIZE };
    const { success, content } = await fileToolAPI.read(image);
    return success && content ? URL.createObjectURL(new Blob([bytesFromBase64(content)], { type })) : path;
  } catch (error) {
    console.error('Failed to load local image:', error);
    return path;
  }
}
