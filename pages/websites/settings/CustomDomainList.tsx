import { useState } from 'react';
import { type ChatWebsite, type ConnectedDomain } from '#contract/records/chat.ts';
import { DomainConnectStatus, DomainProvider } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { toast } from '#pages/core/toast.ts';
import { UnlinkIcon } from '#pages/icons/action-icons.tsx';
import { ConfiguredCheckIcon } from '#pages/icons/app-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { siteAddress } from '../site-address.ts';
import { disconnectDomain } from './change-website.ts';
import styles from './CustomDomainList.module.css';
import { useDomains } from './domains-under-way.ts';
import type { WebsitePlace } from './website-place.ts';

interface CustomDomainListProps {
  readonly place: WebsitePlace;
  readonly website: ChatWebsite;
}

export function CustomDomainList({ place, website }: CustomDomainListProps) {
  const domains = useDomains(website);
  if (domains.length === 0) return null;
  return (
    <ul className={styles.domains}>
      {domains.map((entry) => (
        <DomainRow key={entry.domain} place={place} entry={entry} />
      ))}
    </ul>
  );
}

function DomainRow({ place, entry }: { readonly place: WebsitePlace; readonly entry: ConnectedDomain }) {
  const [isLeaving, setIsLeaving] = useState(false);
  const { domain, type, status } = entry;
  const isConnecting = status === DomainConnectStatus.Connecting;
  const isBusy = isConnecting || isLeaving;

  const disconnect = async () => {
    setIsLeaving(true);
    if (await disconnectDomain(place, entry)) toast.success(t('domain_delete_success'));
    setIsLeaving(false);
  };

  return (
    <li className={styles.domain}>
      {status === DomainConnectStatus.Connected && <ConfiguredCheckIcon />}
      <button type="button" disabled={isBusy} className={styles.address} onClick={() => openUrl(siteAddress(domain))}>
        {domain}
      </button>
      {isBusy && <Spinner />}
      <span className={styles.status}>{statusText(status, isLeaving)}</span>
      {type !== DomainProvider.Default && !isLeaving && (
        <IconButton tip={t('disconnect_website_tip')} onClick={() => void disconnect()}>
          <UnlinkIcon />
        </IconButton>
      )}
    </li>
  );
}

function statusText(status: ConnectedDomain['status'], isLeaving: boolean): string {
  if (isLeaving) return t('website_deleting');
  if (status === DomainConnectStatus.Connected) return '';
  return t(status === DomainConnectStatus.Connecting ? 'website_connecting' : 'website_inactive');
}
