import { t } from '#pages/base/translate.ts';
import { toast } from './toast.ts';

interface Copying {
  readonly content?: string;
  /** What the user is told when it is done. */
  readonly notice?: string;
}

/** Copies a text for the user and says so. */
export async function copyText({ content, notice = t('toast_copied') }: Copying): Promise<void> {
  if (!content) return toast.error(t('toast_copy_fail'));
  try {
    await navigator.clipboard.writeText(content);
    toast.success(notice);
  } catch (error) {
    console.error('Failed to copy:', error);
    toast.error(t('copy_failed'));
  }
}
