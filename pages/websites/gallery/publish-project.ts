import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { GalleryErrorCode, galleryPublishApi } from '#pages/core/api/gallery.ts';
import { toast } from '#pages/core/toast.ts';
import type { Project } from './project-of-chat.ts';

/** Tells whether everybody sees it now; if not, the user knows why. */
export async function publishProject(chat_id: number, project: Project, remix: boolean): Promise<boolean> {
  const { title: chat_title = '', hasWebsite, website_url, cover_url } = project;
  const website = hasWebsite ? {} : { website_url, cover_url };
  try {
    const answer = await galleryPublishApi.publishChat({ chat_id, chat_title, remix, ...website });
    if (isAccepted(answer)) {
      toast.success(t('publish_to_gallery_success'));
      return true;
    }
    const isUnsuited = answer.base_resp?.status_code === GalleryErrorCode.NOT_PUBLISHABLE;
    const reason = isUnsuited ? t('could_not_publish_this_chat') : answer.base_resp?.status_msg;
    toast.error(reason || t('publish_to_gallery_error'));
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to publish a project:', error);
  }
  return false;
}
