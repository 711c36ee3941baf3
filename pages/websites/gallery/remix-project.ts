import type { NavigateFunction } from 'react-router';
import type { GalleryItem } from '#contract/records/gallery.ts';
import { t } from '#pages/base/translate.ts';
import { fetchMoreChatHistoryList } from '#pages/chat/history/chat-list.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { received } from '#pages/core/api/done.ts';
import { galleryPublishApi } from '#pages/core/api/gallery.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { selectCurrentWorkspace } from '#pages/core/store/current-workspace.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';

type Project = Partial<Pick<GalleryItem, 'gallery_id' | 'creator_id'>>;

/** Copies somebody's project into a new task. The first copy of each project is asked about before. */
export async function remixProject(project: Project, navigate: NavigateFunction): Promise<void> {
  if (!hasToken()) {
    openLogin();
    return;
  }
  const act = () => copyProject(project, navigate);
  if (isOwn(project) || (await isKnown(project))) await act();
  else
    openDialog('confirm', {
      title: t('remix_confirm_title'),
      text: t('remix_confirm_text'),
      button: t('remix_confirm_remix'),
      isMild: true,
      act,
    });
}

const isOwn = ({ creator_id: creator }: Project) => String(creator) === appStore.getState().user.realUserID;

async function isKnown({ gallery_id = 0 }: Project): Promise<boolean> {
  try {
    return (await galleryPublishApi.getRemix({ gallery_id }, { showToast: false })).remix ?? false;
  } catch (error) {
    console.error('Failed to look for copies:', error);
    return false;
  }
}

async function copyProject({ gallery_id = 0 }: Project, navigate: NavigateFunction): Promise<boolean> {
  const workspace_id = selectCurrentWorkspace(appStore.getState())?.workspace_id ?? 0;
  const copying = galleryPublishApi.remixGallery({ gallery_id, workspace_id });
  const chatId = await received(copying, 'chat_id', 'showcase_remix_error');
  if (!chatId) return false;
  void appStore.dispatch(fetchMoreChatHistoryList({ refetch: true }));
  await openPage(`/chat?id=${chatId}`, navigate);
  return true;
}
