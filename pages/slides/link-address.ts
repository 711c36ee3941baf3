const SUPPORTED = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Whether a slide may link there: also to a page beside it or a place in it, but to nothing that runs code. */
export function isLinkSupported(address: string): boolean {
  return SUPPORTED.has(URL.parse(address, 'https://slide.example/')?.protocol ?? '');
}
