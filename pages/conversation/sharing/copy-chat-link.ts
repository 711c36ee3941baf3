import { userAgentInfo } from '#pages/base/user-agent-info.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { received } from '#pages/core/api/done.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';

let isOnItsWay = false;

/** Has the service publish a chat, and copies the link under which everybody can read it. */
export async function copyChatLink(chatId: number): Promise<void> {
  if (!hasToken()) return openLogin();
  if (isOnItsWay) return undefined;
  isOnItsWay = true;
  const shareId = await received(chatApi.shareChat({ chat_id: chatId }), 'share_chat_id', 'share_chat_failed');
  isOnItsWay = false;
  if (!shareId) return undefined;
  const content = linkOf(chatId, shareId);
  // Safari copies during a click only, and that one is over.
  if (userAgentInfo.isSafari && !userAgentInfo.isMobileUserAgent) return openDialog('shareLink', { link: content });
  await copyText({ content });
  return undefined;
}

function linkOf(chatId: number, shareId: string): string {
  const { chatHistoryMap, chatType } = appStore.getState().history;
  const type = chatHistoryMap[chatId]?.chat_type ?? chatType;
  return `${siteLinks().site}/share/${encodeURIComponent(shareId)}?chat_type=${type}`;
}
