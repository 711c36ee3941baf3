import { useEffect, useRef, useState } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { chatWebsiteApi } from '#pages/core/api/website.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { slideFilesOf } from '../export/slide-files.ts';
import { readDeck } from './deck.ts';
import styles from './PPTEditPage.module.css';
import { PPTEditor } from './PPTEditor.tsx';

/** Edits a slide deck that was made in a chat. */
export default function PPTEditPage() {
  const [search] = useSearchParams();
  const navigate = useNavigate();
  const chatId = Number(search.get('chatId')) || 0;
  const websiteId = Number(search.get('websiteId')) || 0;
  useSignOutNotice();
  if (chatId && websiteId) return <LoadedDeck key={`${chatId} ${websiteId}`} chatId={chatId} websiteId={websiteId} />;
  return (
    <div className={styles.nothing}>
      <p role="alert">{t('ppt_editor_missing_id_error')}</p>
      <Button variant="grayOutline" onClick={() => void navigate('/')}>
        {t('back_to_home')}
      </Button>
    </div>
  );
}

/** What is on the screen stays when the session ends, and the user is told. */
function useSignOutNotice(): void {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const wasLogin = useRef(isLogin);
  useEffect(() => {
    if (wasLogin.current && !isLogin) toast.error(t('ppt_user_login_expired'));
    wasLogin.current = isLogin;
  }, [isLogin]);
}

interface LoadedDeckProps {
  readonly chatId: number;
  readonly websiteId: number;
}

const withSlides = (website?: ChatWebsite) => (website && slideFilesOf(website).length > 0 ? website : undefined);

function LoadedDeck({ chatId, websiteId }: LoadedDeckProps) {
  const chat = useLoaded((quietly) => chatApi.getChatDetail({ chat_id: chatId, size: 0 }, quietly), [chatId]);
  const answer = useLoaded(
    (quietly) => chatWebsiteApi.getChatTargetWebsite({ chat_id: chatId, website_id: websiteId }, quietly),
    [chatId, websiteId],
  );
  const known = useAppSelector(({ history }) => history.chatHistoryMap[chatId]);
  // The chat knows the record already: users who come from there need not wait for it. Each save reads it again; where
  // that fails the editor stays, with all that was typed since.
  const [website, setWebsite] = useState(() => withSlides(known?.chat_websites?.[websiteId]));
  const newest = answer.data?.chat_website;
  if (newest && newest !== website) setWebsite(newest);

  if (website) {
    const title = chat.data?.chat?.chat_title || known?.chat_title || t('ppt_chat_untitled');
    return <PPTEditor deck={readDeck(chatId, website)} title={title} reload={answer.reload} />;
  }
  return answer.state === 'loading' ? <LateLoader /> : <LoadFailure onRetry={answer.reload} />;
}
