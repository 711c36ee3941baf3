import { useState } from 'react';
import { DEFAULT_SITE_ICON_URL } from '#pages/icons/default-site-icon.ts';
import { siteIconUrl } from './site-icon-url.ts';

/** The icon of the site at an address, or that of any site while it has none. */
export function SiteIcon({ address, className }: { readonly address: string; readonly className?: string }) {
  const wanted = siteIconUrl(address);
  const [failed, setFailed] = useState<string>();
  return (
    <img
      src={failed === wanted ? DEFAULT_SITE_ICON_URL : wanted}
      alt=""
      width={16}
      height={16}
      loading="lazy"
      referrerPolicy="no-referrer"
      className={className}
      onError={() => setFailed(wanted)}
    />
  );
}
