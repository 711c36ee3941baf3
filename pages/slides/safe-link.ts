const SCHEMES = ['http:', 'https:', 'mailto:', 'tel:'];
const SOMEWHERE = 'https://slide.invalid/';

/** Whether a link on a published page may lead there; some addresses run code in place of leading anywhere. */
export function isSafeLink(address: string): boolean {
  const url = URL.parse(address.trim(), SOMEWHERE);
  return url !== null && SCHEMES.includes(url.protocol);
}
