import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { Button } from '#pages/ui/Button.tsx';
import { DeployedWebsiteCard } from './DeployedWebsiteCard.tsx';
import styles from './RemixCard.module.css';

/** What the service writes as the text of such a message. */
interface Remixed {
  readonly Title?: string;
  readonly ShareId?: string;
  readonly WebsiteUrl?: string;
}

function readRemixed({ msg_content: text }: ChatMessage): Remixed {
  const { isObject, data } = parseJsonOrObject(text);
  return isObject ? ((data as Remixed | null) ?? {}) : {};
}

/** Greets in the language of the project that was copied. */
export function welcomeOfRemix(message: ChatMessage): string {
  return tIn(languageOf(readRemixed(message)), 'remix_first_default_message');
}

const languageOf = ({ Title: title = '' }: Remixed) => (/[\u4E00-\u9FA5]/.test(title) ? 'zh-Hans' : 'en');

interface RemixCardProps {
  readonly message: ChatMessage;
  readonly language?: string;
  readonly onClickMessage: (message: ChatMessage) => void;
}

/** The project of somebody else that a task began as a copy of. */
export function RemixCard({ message, language, onClickMessage }: RemixCardProps) {
  const { hasPanel } = useChatSurroundings();
  const remixed = readRemixed(message);
  const { Title: title, ShareId: shareId, WebsiteUrl: site } = remixed;
  const spoken = site ? languageOf(remixed) : language;
  const actions = (
    <>
      {hasPanel && (
        <Button variant="grayOutline" onClick={() => onClickMessage({ ...message, msg_type: MessageType.File })}>
          {tIn(spoken, 'remix_files')}
        </Button>
      )}
      {shareId && (
        <Button
          variant="grayOutline"
          onClick={() => openUrl(`${siteLinks().site}/share/${encodeURIComponent(shareId)}`)}
        >
          {tIn(spoken, 'remix_share_detail')}
        </Button>
      )}
    </>
  );
  if (site) {
    const website = { website_id: 0, connect_domains: [{ domain: site }] };
    return <DeployedWebsiteCard website={website} language={spoken} actions={actions} isForeign />;
  }
  return (
    <div className={styles.card}>
      <span className={styles.title}>{title}</span>
      {actions}
    </div>
  );
}
