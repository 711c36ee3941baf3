import { useNavigate, useSearchParams } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { chatWebsiteApi } from '#pages/core/api/website.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { Button } from '#pages/ui/Button.tsx';
import { LateLoader } from '#pages/ui/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/LoadFailure.tsx';
import { readDeck } from './deck.ts';
import styles from './PPTEditPage.module.css';
import { PPTEditor } from './PPTEditor.tsx';

/** Edits a slide deck that was made in a chat. */
export default function PPTEditPage() {
  const [search] = useSearchParams();
  const chatId = Number(search.get('chatId')) || 0;
  const websiteId = Number(search.get('websiteId')) || 0;
  const navigate = useNavigate();
  const chat = useLoaded((quietly) => chatApi.getChatDetail({ chat_id: chatId, size: 0 }, quietly), [chatId]);
  const website = useLoaded(
    (quietly) => chatWebsiteApi.getChatTargetWebsite({ chat_id: chatId, website_id: websiteId }, quietly),
    [chatId, websiteId],
  );

  if (!chatId || !websiteId) {
    return (
      <div className={styles.nothing}>
        <p role="alert">{t('ppt_editor_missing_id_error')}</p>
        <Button variant="grayOutline" onClick={() => void navigate('/')}>
          {t('back_to_home')}
        </Button>
      </div>
    );
  }
  if (website.state === 'loading') return <LateLoader />;
  if (!website.data?.chat_website) return <LoadFailure onRetry={website.reload} />;
  return (
    <PPTEditor
      key={websiteId}
      deck={readDeck(chatId, website.data.chat_website)}
      title={chat.data?.chat?.chat_title || t('ppt_chat_untitled')}
      reload={website.reload}
    />
  );
}
