import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { GalleryErrorCode, galleryPublishApi } from '#pages/core/api/gallery.ts';
import { toast } from '#pages/core/toast.ts';
import type { Project } from './project-of-chat.ts';

/** Tells whether everybody sees it now; if not, the user knows why. */
export async function publishProject(chat_id: number, project: Project, remix: boolean): Promise<boolean> {
  const { title: chat_title = '', hasWebsite, website_url, cover_url } = project;
  const website = hasWebsite ? {} : { website_url, cover_url };
  const asked = galleryPublishApi.publishChat({ chat_id, chat_title, remix, ...website });
  const isPublished = await done(asked, ({ base_resp: refusal }) => {
    const isUnsuited = refusal?.status_code === GalleryErrorCode.NOT_PUBLISHABLE;
    return (isUnsuited ? t('could_not_publish_this_chat') : refusal?.status_msg) || t('publish_to_gallery_error');
  });
  if (!isPublished) return false;
  toast.success(t('publish_to_gallery_success'));
  return true;
}
