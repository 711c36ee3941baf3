import type { ReactNode } from 'react';
import type { SearchItem } from '#contract/records/message.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { searchItemTitle } from '#pages/content/steps/search-sources.ts';
import { SiteIcon } from '#pages/content/steps/SiteIcon.tsx';
import { openUrl } from '#pages/core/open-url.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import { countSources } from '../tabs/studio-tabs.ts';
import styles from './SearchSourceList.module.css';

/** What an answer was found in. */
export default function SearchSourceList() {
  const sources = useAppSelector(({ studio }) => studio.searcSourceList);
  return (
    <ToolCallBaseWrapper title={countSources(sources.length)} childrenClassName={styles.list}>
      {sources.map((source, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- a page may have been found twice
        <Source key={index} source={source} />
      ))}
    </ToolCallBaseWrapper>
  );
}

function Source({ source }: { readonly source: SearchItem }) {
  const { source: site, link = '', snippet, image_url: picture } = source;
  const icon = <SiteIcon address={link} className={styles.icon} />;
  return (
    <div className={styles.source}>
      <Opener address={link}>
        {site && (
          <span className={styles.site}>
            {icon}
            {site}
          </span>
        )}
        <span className={styles.title}>
          {!site && icon}
          <span className={styles.name}>{searchItemTitle(source)}</span>
        </span>
        {(snippet || !picture) && <span className={styles.description}>{snippet || link}</span>}
      </Opener>
      {!snippet && picture && (
        <Opener address={picture}>
          <span className={styles.description}>{picture}</span>
        </Opener>
      )}
    </div>
  );
}

interface OpenerProps {
  readonly address: string;
  readonly children: ReactNode;
}

/** The addresses come from a search: what doesn't lead to the web is text. */
function Opener({ address: given, children }: OpenerProps) {
  const address = webAddress(given);
  if (!address) return <div className={styles.entry}>{children}</div>;
  return (
    <button type="button" className={styles.entry} title={address} onClick={() => openUrl(address)}>
      {children}
    </button>
  );
}
