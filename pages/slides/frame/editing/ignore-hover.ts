import { sendThroughShell } from '#pages/core/api/proxy-transport.ts';
import type { OpenSlide } from '../open-slide.ts';

/** A class can be named after it, too: ".md\:hover\:grow". */
const HOVER = /(?<!\\):hover/g;

/** Sheets that are being replaced, or need not be. */
const known = new WeakSet<CSSStyleSheet>();

/** Cards that jump or grow under the pointer would take their words away from it. What the slide has written stays. */
export function ignoreHover(slide: OpenSlide): void {
  for (const sheet of slide.document.styleSheets) {
    if (!sheet.href) [...sheet.cssRules].forEach(neverHover);
    else if (!known.has(sheet)) {
      known.add(sheet);
      replaceSheet(slide, sheet).catch((error: unknown) => console.error('Failed to read a style sheet:', error));
    }
  }
}

function neverHover(rule: CSSRule): void {
  const { selectorText, cssRules } = rule as Partial<CSSStyleRule>;
  const selector = selectorText?.replace(HOVER, ':not(*)');
  if (selector && selector !== selectorText) (rule as CSSStyleRule).selectorText = selector;
  for (const inner of cssRules ?? []) neverHover(inner);
}

/**
 * Nobody may look into the sheets of other sites: one of the deck that knows the pointer gives way to a copy, which is ours.
 * Those of libraries stay: all slides share them, and a copy for each slide could take 30 MB.
 */
async function replaceSheet({ document, putOwn }: OpenSlide, sheet: CSSStyleSheet): Promise<void> {
  const { href, ownerNode, media } = sheet;
  if (!href || new URL(href).origin !== new URL(document.baseURI).origin) return;
  // Elsewhere it could be copied with what is around it, and an alternate one isn't in force.
  if (!(ownerNode as Element | null)?.matches('head link:not([rel~="alternate" i])')) return;
  const { data } = await sendThroughShell({ url: href, method: 'GET', headers: {}, responseType: 'text' });
  const text = String(data);
  if (text.search(HOVER) < 0) return;

  const copy = document.createElement('style');
  copy.media = media.mediaText;
  copy.textContent = withWholeAddresses(text, href);
  const { promise: isThere, resolve } = Promise.withResolvers<unknown>();
  for (const name of ['load', 'error']) copy.addEventListener(name, resolve, { once: true });
  putOwn(copy, ownerNode as Element);
  await isThere;
  [...(copy.sheet?.cssRules ?? [])].forEach(neverHover);
  sheet.disabled = true;
}

const ADDRESS = /url\(\s*(["']?)(.*?)\1\s*\)|@import\s*(["'])(.*?)\3/g;
const IS_WHOLE = /^(#|[a-z][a-z\d+.-]*:)/i;

/** In a sheet they begin where it lies. */
function withWholeAddresses(text: string, base: string): string {
  return text.replace(ADDRESS, (written: string, _quote, address?: string, _mark?: string, imported?: string) => {
    const part = address ?? imported ?? '';
    const url = IS_WHOLE.test(part) ? null : URL.parse(part, base);
    return url ? `${imported === undefined ? '' : '@import '}url("${url.href}")` : written;
  });
}
