import { createUploadFileInfo } from './upload-file-info.ts';
import { uploadFileToStorage } from './upload-file-to-storage.ts';

export interface UploadedImage {
  /** The address under which the picture can be shown. */
  readonly fileUrl: string;
  readonly fileID: string | number;
  readonly ossPath: string;
  readonly originalName: string;
  readonly size: number;
  readonly mimeType: string;
}

interface ImageUploadOptions {
  /** Hears of the failure before it is thrown. */
  readonly onError?: (error: Error) => void;
}

const MAX_IMAGE_SIZE = 10 * 1024 * 1024;
const IMAGE_LIMIT_MS = 30_000;

async function storeImage(file: File): Promise<UploadedImage> {
  if (!file.type.startsWith('image/')) throw new Error('Please select an image file');
  if (file.size > MAX_IMAGE_SIZE) throw new Error('Image file cannot exceed 10MB');
  const fileInfo = { ...createUploadFileInfo(file, 'click'), fileType: file.type };
  const stored = await uploadFileToStorage({ fileInfo, selectedChatID: '', dispatch: () => {} });
  if (!stored) throw new Error('Upload failed, please retry');
  const { name: originalName, size, type: mimeType } = file;
  return { fileUrl: stored.ossPath, fileID: stored.fileID, ossPath: '', originalName, size, mimeType };
}

/** For screens that need the address of a picture and attach it to no message. */
export const ImageUploadService = {
  uploadImage: async (file: File, { onError }: ImageUploadOptions = {}): Promise<UploadedImage> => {
    try {
      return await storeImage(file);
    } catch (error) {
      onError?.(error as Error);
      throw error;
    }
  },

  /** Whether there is a picture at an address. Sites refuse other questions than that for the picture itself. */
  validateImageUrl: async (url: string): Promise<boolean> => {
    const image = new Image();
    const limit = setTimeout(() => image.removeAttribute('src'), IMAGE_LIMIT_MS);
    image.src = url;
    try {
      await image.decode();
      return true;
    } catch {
      return false;
    } finally {
      clearTimeout(limit);
    }
  },

  /** An image for the page that the slide editor edits. */
  createImageElement: (
    src: string,
    alt?: string,
    { maxWidth = 640, maxHeight = 360 }: { maxWidth?: number; maxHeight?: number } = {},
  ): HTMLImageElement => {
    const image = document.createElement('img');
    image.src = src;
    image.alt = alt || 'Inserted image';
    Object.assign(image.style, {
      display: 'block',
      maxWidth: `${maxWidth}px`,
      maxHeight: `${maxHeight}px`,
      width: 'auto',
      height: 'auto',
    });
    return image;
  },
};
