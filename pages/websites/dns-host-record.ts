import { getSubdomain } from 'tldts';

/**
 * The host that a DNS provider asks for: "blog" for blog.example.co.uk, "@" for the domain itself.
 * A file of its own, because the list of public suffixes is large: only the domain dialogs load it.
 */
export function dnsHostRecord(domain: string): string {
  return getSubdomain(domain) || '@';
}
