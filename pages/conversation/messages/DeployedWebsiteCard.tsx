import clsx from 'clsx';
import type { ReactNode } from 'react';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { WebsiteIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '#pages/ui/Button.tsx';
import { Hint } from '#pages/ui/Hint.tsx';
import { useOneTimeTooltip } from '#pages/ui/use-one-time-tooltip.ts';
import type { WebsitePlace } from '#pages/websites/settings/website-place.ts';
import { domainOf, siteAddress } from '#pages/websites/site-address.ts';
import { usePageTitle } from '#pages/websites/use-page-title.ts';
import { DeckDownload } from './DeckDownload.tsx';
import styles from './DeployedWebsiteCard.module.css';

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
          <SettingsButton language={language} place={{ chatId, websiteId: website.website_id }} />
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

/** Who sees the first website is told what can be set. */
function SettingsButton({ language, place }: { readonly language?: string; readonly place: WebsitePlace }) {
  const { tooltipHasShowed, handleCloseTip } = useOneTimeTooltip({ key: 'watermark' });
  const isNews = !tooltipHasShowed.watermark;
  const news = (
    <>
      {tIn(language, 'watermark_tooltip_title')}
      <br />
      {tIn(language, 'watermark_tooltip_desc')}
    </>
  );
  const open = () => {
    handleCloseTip();
    openDialog('websiteSettings', place);
  };
  return (
    <Hint text={isNews && news} open={isNews}>
      <Button variant="gray" onClick={open}>
        {tIn(language, 'website_settings')}
      </Button>
    </Hint>
  );
}
