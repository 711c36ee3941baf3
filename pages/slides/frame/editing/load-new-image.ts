import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { giveNewIds } from './element-ids.ts';

const SIGN_OF_LIFE_MS = 200;

const loadUploads = async () => (await import('#pages/core/uploads/image-upload-service.ts')).ImageUploadService;

/** A picture from an address, to be put into a slide. Tells the user where there is none. */
export async function loadNewImage(address: string): Promise<Element | undefined> {
  const timer = setTimeout(() => toast.loading(t('ppt_interact_image_loading')), SIGN_OF_LIFE_MS);
  try {
    const uploads = await loadUploads();
    const isImage = await uploads.validateImageUrl(address);
    clearTimeout(timer);
    if (isImage) toast.clear();
    else toast.error(t('ppt_interact_invalid_image_url'));
    if (!isImage) return undefined;
    const image = uploads.createImageElement(address, 'Image inserted via URL');
    giveNewIds(image);
    return image;
  } catch (error) {
    clearTimeout(timer);
    console.error('Image URL insert failed:', error);
    toast.error(t('ppt_interact_image_insertion_failed'));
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
  toast.loading(t('ppt_interact_image_preparing'));
  const file = await chooseImage();
  if (!file) {
    toast.clear();
    return;
  }
  toast.loading(t('ppt_interact_image_uploading'));
  try {
    const { fileUrl } = await (await loadUploads()).uploadImage(file);
    if (!use(fileUrl)) throw new Error('The picture to replace is gone');
    toast.success(t('ppt_interact_image_replace_success'));
  } catch (error) {
    console.error('Image upload failed:', error);
    toast.error(t('ppt_interact_image_upload_failed'));
  }
}
