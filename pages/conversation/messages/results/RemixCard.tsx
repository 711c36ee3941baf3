import { useEffect, useState } from 'react';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { recordIn } from '#pages/base/parse-json-or-object.ts';
import { hasTexts, loadTexts, tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { AgentRow, type AgentRowProps } from '../rows/AgentRow.tsx';
import { DeployedWebsiteCard } from './DeployedWebsiteCard.tsx';
import styles from './RemixCard.module.css';

/** What the service writes as the text of such a message. */
interface Remixed {
  readonly Title?: string;
  readonly ShareId?: string;
  readonly WebsiteUrl?: string;
}

const readRemixed = ({ msg_content: text }: ChatMessage) => recordIn(text) as Remixed;
const languageOf = ({ Title: title = '' }: Remixed) => (/[\u4E00-\u9FA5]/.test(title) ? 'zh-Hans' : 'en');

/** The texts of a language that neither the interface nor the chat speaks have to be fetched. */
function useTexts(language: string): void {
  const [, setIsLoaded] = useState(hasTexts(language));
  useEffect(() => void loadTexts(language).then(() => setIsLoaded(true)), [language]);
}

/** A task that began as a copy of somebody's project: a greeting in the project's language, and the project. */
export function RemixCard(props: AgentRowProps) {
  const { message, language, onClickMessage } = props;
  const { hasPanel } = useChatSurroundings();
  const remixed = readRemixed(message);
  const { Title: title, ShareId: shareId, WebsiteUrl: site } = remixed;
  const ofProject = languageOf(remixed);
  const spoken = site ? ofProject : language;
  useTexts(ofProject);
  const actions = (
    <>
      {hasPanel && onClickMessage && (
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
  const greeting = { ...message, msg_content: tIn(ofProject, 'remix_first_default_message') };
  return (
    <div className={styles.remix}>
      <AgentRow {...props} message={greeting} />
      {site ? (
        <DeployedWebsiteCard
          website={{ website_id: 0, connect_domains: [{ domain: site }] }}
          language={spoken}
          actions={actions}
          isForeign
        />
      ) : (
        <div className={styles.card}>
          <span className={styles.title}>{title}</span>
          {actions}
        </div>
      )}
    </div>
  );
}
