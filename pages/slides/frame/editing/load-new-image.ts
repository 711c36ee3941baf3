import { t } from '#pages/base/translate.ts';
import { tellHost } from '../host.ts';
import { giveNewIds } from './element-ids.ts';

const SIGN_OF_LIFE_MS = 200;

const loadUploads = async () => (await import('#pages/core/uploads/image-upload-service.ts')).ImageUploadService;

/** A picture from an address, to be put into a slide. Tells the user where there is none. */
export async function loadNewImage(address: string, slide: Document): Promise<Element | undefined> {
  const timer = setTimeout(
    () => tellHost('NOTICE', { kind: 'loading', text: t('ppt_interact_image_loading') }),
    SIGN_OF_LIFE_MS,
  );
  try {
    const uploads = await loadUploads();
    const url = URL.parse(address, slide.baseURI)?.href ?? '';
    const isImage = await uploads.validateImageUrl(url);
    clearTimeout(timer);
    if (isImage) tellHost('NOTICE');
    else tellHost('NOTICE', { kind: 'error', text: t('ppt_interact_invalid_image_url') });
    if (!isImage) return undefined;
    const image = slide.adoptNode(uploads.createImageElement(url, 'Image inserted via URL'));
    giveNewIds(image);
    // So that it has its size from the beginning.
    await image.decode();
    return image;
  } catch (error) {
    clearTimeout(timer);
    console.error('Image URL insert failed:', error);
    tellHost('NOTICE', { kind: 'error', text: t('ppt_interact_image_insertion_failed') });
    return undefined;
  }
}

function chooseImage(): Promise<File | undefined> {
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.accept = 'image/*';
  return new Promise((resolve) => {
    chooser.addEventListener('change', () => resolve(chooser.files?.[0]));
    chooser.addEventListener('cancel', () => resolve(undefined));
    chooser.click();
  });
}

/** Stores a picture of this machine and hands on its address. `use` answers whether it could be put to use. */
export async function uploadChosenImage(use: (address: string) => boolean): Promise<void> {
  tellHost('NOTICE', { kind: 'loading', text: t('ppt_interact_image_preparing') });
  const file = await chooseImage();
  if (!file) {
    tellHost('NOTICE');
    return;
  }
  tellHost('NOTICE', { kind: 'loading', text: t('ppt_interact_image_uploading') });
  try {
    const { fileUrl } = await (await loadUploads()).uploadImage(file);
    if (!use(fileUrl)) throw new Error('The picture to replace is gone');
    tellHost('NOTICE', { kind: 'success', text: t('ppt_interact_image_replace_success') });
  } catch (error) {
    console.error('Image upload failed:', error);
    tellHost('NOTICE', { kind: 'error', text: t('ppt_interact_image_upload_failed') });
  }
}
