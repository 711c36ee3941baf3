import { t } from '#pages/base/translate.ts';
import { toast } from './toast.ts';

/** Copies a text for the user and says so. */
export async function copyText({ content }: { content?: string }): Promise<void> {
  if (!content) return toast.error(t('toast_copy_fail'));
  try {
    await navigator.clipboard.writeText(content);
    toast.success(t('toast_copied'));
  } catch (error) {
    console.error('Failed to copy:', error);
    toast.error(t('copy_failed'));
  }
}
