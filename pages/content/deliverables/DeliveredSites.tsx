import clsx from 'clsx';
import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { OpenInNewWindowIcon, SettingsIcon } from '#pages/icons/action-icons.tsx';
import { WebsiteIcon } from '#pages/icons/app-icons.tsx';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SafeIframe } from '#pages/ui/frames/SafeIframe.tsx';
import { useOneTimeTooltip } from '#pages/ui/hints/use-one-time-tooltip.ts';
import { ScaledPage } from '../files/HtmlPreview.tsx';
import { WatermarkHint } from '../WatermarkHint.tsx';
import type { DeliveredSite } from './deliverable.ts';
import styles from './DeliveredSites.module.css';

interface DeliveredSitesProps {
  readonly chatId: number;
  readonly sites: readonly DeliveredSite[];
  readonly onOpen: (address: string) => void;
}

/** Websites that the agent has made: one to see, and the others behind a button. */
export function DeliveredSites({ chatId, sites, onOpen }: DeliveredSitesProps) {
  const [picked, setPicked] = useState<string>();
  const [isWhole, setIsWhole] = useState(false);
  const selected = sites.find(({ address }) => address === picked) ?? sites[0];
  if (!selected) return null;
  const title = titleOf(selected.address);
  return (
    <div className={styles.card}>
      <div className={styles.preview}>
        <div inert>
          <ScaledPage>
            {(className) => (
              <SafeIframe
                key={selected.address}
                title={title}
                src={selected.address}
                sandbox="allow-scripts allow-same-origin"
                loading="lazy"
                className={className}
              />
            )}
          </ScaledPage>
        </div>
        <button
          type="button"
          className={styles.open}
          aria-label={t('deliverable_open', title)}
          onClick={() => onOpen(selected.address)}
        />
      </div>
      {(isWhole ? sites : [selected]).map((site) => (
        <SiteRow
          key={site.address}
          chatId={chatId}
          site={site}
          isSelected={isWhole && site === selected}
          onSelect={() => setPicked(site.address)}
          onOpen={() => onOpen(site.address)}
        />
      ))}
      {sites.length > 1 && (
        <button type="button" aria-expanded={isWhole} className={styles.more} onClick={() => setIsWhole(!isWhole)}>
          <ChevronIcon className={clsx(isWhole && styles.turned)} />
          {t(isWhole ? 'show_less' : 'show_more')}
        </button>
      )}
    </div>
  );
}

interface SiteRowProps {
  readonly chatId: number;
  readonly site: DeliveredSite;
  readonly isSelected: boolean;
  readonly onSelect: () => void;
  readonly onOpen: () => void;
}

function SiteRow({ chatId, site: { address, website }, isSelected, onSelect, onOpen }: SiteRowProps) {
  const { tooltipHasShowed, handleCloseTip } = useOneTimeTooltip({ key: 'watermark' });
  const isNew = website !== undefined && !tooltipHasShowed.watermark;
  const openSettings = () => {
    handleCloseTip();
    if (website) openDialog('websiteSettings', { chatId, websiteId: website.website_id });
  };
  return (
    <div className={clsx(styles.row, isSelected && styles.selected)}>
      <button type="button" className={styles.name} title={address} aria-current={isSelected} onClick={onSelect}>
        <WebsiteIcon />
        <span>{titleOf(address)}</span>
      </button>
      {website ? (
        <IconButton
          label={t('website_settings_title')}
          tip={isNew ? <WatermarkHint onClose={handleCloseTip} /> : t('website_settings_title')}
          tipOpen={isNew || undefined}
          placement="bottom"
          onClick={openSettings}
        >
          <SettingsIcon size={16} />
        </IconButton>
      ) : (
        <IconButton tip={t('deliverable_open', titleOf(address))} onClick={onOpen}>
          <OpenInNewWindowIcon size={16} />
        </IconButton>
      )}
    </div>
  );
}

/** "harbour-town.sites.example" is called "harbour town". */
function titleOf(address: string): string {
  const host = URL.parse(address)?.hostname ?? address;
  const [first = host, ...others] = host.split('.');
  return others.length > 1 && /[a-z]/i.test(host) ? first.replaceAll('-', ' ') : host;
}
