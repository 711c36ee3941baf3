import type { ReactNode } from 'react';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { MessageLink } from '#pages/content/links/MessageLink.tsx';

interface WebLinkProps {
  readonly to: unknown;
  readonly children: ReactNode;
}

/** Leads to a page of the web. Whatever else a result has in place of an address leads nowhere. */
export function WebLink({ to, children }: WebLinkProps) {
  const address = webAddress(to);
  return address ? <MessageLink href={address}>{children}</MessageLink> : children;
}
