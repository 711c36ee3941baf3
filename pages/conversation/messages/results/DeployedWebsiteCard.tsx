import clsx from 'clsx';
import type { ReactNode } from 'react';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { WebsiteIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { domainOf, siteAddress } from '#pages/websites/site-address.ts';
import { usePageTitle } from '#pages/websites/use-page-title.ts';
import { DeckDownload } from './DeckDownload.tsx';
import styles from './DeployedWebsiteCard.module.css';
import { WebsiteSettingsButton } from './WebsiteSettingsButton.tsx';

interface DeployedWebsiteCardProps {
  readonly website: ChatWebsite;
  readonly language?: string;
  /** Stand before the card's own buttons. */
  readonly actions?: ReactNode;
  /** The site belongs to somebody else. */
  readonly isForeign?: boolean;
  readonly className?: string;
}

/** A published site, by its title and its address. */
export function DeployedWebsiteCard(props: DeployedWebsiteCardProps) {
  const { website, language, actions, isForeign = false, className } = props;
  const domain = domainOf(website);
  const address = siteAddress(domain);
  const { title } = usePageTitle(address);
  const hasTitle = title !== address;
  const { chatId } = useChatSurroundings();
  return (
    <div className={clsx(styles.card, className)}>
      <div className={styles.text}>
        <p className={styles.title}>
          <WebsiteIcon />
          <span>{hasTitle ? title : domain}</span>
        </p>
        {hasTitle && <p className={styles.domain}>{domain}</p>}
      </div>
      <div className={styles.actions}>
        {actions}
        {!isForeign && chatId && (
          <WebsiteSettingsButton chatId={chatId} websiteId={website.website_id} language={language} />
        )}
        {!isForeign && <DeckDownload website={website} language={language} />}
        {address && (
          <Button variant="black" onClick={() => openUrl(address)}>
            {tIn(language, 'website_open')}
          </Button>
        )}
      </div>
    </div>
  );
}
