import { followLinks } from '#inject/follow-links.ts';
import { fetchFile } from '../files/fetch-file.ts';

const LOADED_BESIDE = 'link[rel~="stylesheet" i][href], script[src], img[src]';
/** The workspace in the address of one of its files. */
const WORKSPACE = /^[^?#]+\/storage\/object\/chat\/\d+\//;
/** In bytes. */
const LARGEST_NEIGHBOUR = 10e6;

/**
 * A page whose styles, scripts and pictures lie beside it with the service: they go into its text. Only we may ask for
 * them, and the page must not learn how; so it also asks us for the pages to which its links lead.
 */
export async function withNeighbours(text: string, address: string): Promise<string> {
  const page = new DOMParser().parseFromString(text, 'text/html');
  const embedding = [...page.querySelectorAll(LOADED_BESIDE)].map(async (element) => {
    const attribute = element.localName === 'link' ? 'href' : 'src';
    const content = await embed(element.getAttribute(attribute) ?? '', address);
    if (content) element.setAttribute(attribute, content);
    return content;
  });
  const links = [...page.querySelectorAll('a[href]:not([href^="#"])')].map((link) => link.getAttribute('href') ?? '');
  const hasLinks = links.some((path) => neighbourAddress(path, address));
  if (hasLinks) page.head.append(Object.assign(page.createElement('script'), { text: `(${String(followLinks)})();` }));
  const hasNeighbours = (await Promise.all(embedding)).some(Boolean);
  return hasNeighbours || hasLinks ? `<!doctype html>${page.documentElement.outerHTML}` : text;
}

/** Where a path in a page or in styles leads, if it leads to a file of the same workspace. */
export function neighbourAddress(path: string, from: string): string | undefined {
  const workspace = WORKSPACE.exec(from)?.[0];
  const place = URL.parse(path, from)?.href;
  return workspace && place?.startsWith(workspace) && !/%2f|%5c/i.test(place) ? place : undefined;
}

/** Nothing for what lies elsewhere or cannot be had, nor for styles inside themselves: `around` names those outside. */
async function embed(path: string, from: string, around: readonly string[] = []): Promise<string | undefined> {
  const place = neighbourAddress(path, from);
  if (!place || around.includes(place)) return undefined;
  try {
    const content = await fetchFile(place, { most: LARGEST_NEIGHBOUR });
    if (!content.type.startsWith('text/css')) return await toDataUrl(content);
    const styles = await withPictures(await content.text(), place, [...around, place]);
    return await toDataUrl(new Blob([styles], { type: content.type }));
  } catch (error) {
    console.error('A page misses a file beside it:', path, error);
    return undefined;
  }
}

const PICTURE = /url\(\s*(["']?)(?!data:)([^"')]+)\1\s*\)/gi;

async function withPictures(styles: string, from: string, around: readonly string[]): Promise<string> {
  const paths = new Set([...styles.matchAll(PICTURE)].map(([, , path = '']) => path));
  const pictures = new Map(
    await Promise.all([...paths].map(async (path) => [path, await embed(path, from, around)] as const)),
  );
  return styles.replace(PICTURE, (whole, _quote, path: string) => {
    const picture = pictures.get(path);
    return picture ? `url("${picture}")` : whole;
  });
}

const toDataUrl = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('Unreadable'));
    reader.readAsDataURL(content);
  });
