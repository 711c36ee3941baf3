import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { get, type Operations } from '../server/operation.ts';
import { contentTypeOf } from '../storage/content-type.ts';
import { codePicture } from './code-picture.ts';
import { drawDisc } from './disc-picture.ts';

const svg = (markup: string) => new Response(markup, { headers: { 'content-type': 'image/svg+xml' } });
const png = (bytes: Uint8Array<ArrayBuffer>) => new Response(bytes, { headers: { 'content-type': 'image/png' } });

const AVATAR = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 88 88"><rect width="88" height="88" fill="#2f6f62"/>
<circle cx="44" cy="35" r="15" fill="#f3e9d8"/><path d="M14 88a30 30 0 0 1 60 0" fill="#f3e9d8"/></svg>`;

export const pictures: Operations = {
  '/assets/avatar.svg': get(() => svg(AVATAR), 'open'),
  '/assets/qr-code.svg': get(() => svg(codePicture()), 'open'),
  '/assets/logo/favicon_v2.png': get(() => png(drawDisc(64, [28, 28, 30])), 'open'),
  // What the agent's samples show.
  '/samples/*': get(async ({ path }) => {
    const name = basename(path);
    const file = new URL(`../agent/samples/media/${name}`, import.meta.url);
    return new Response(await readFile(file), { headers: { 'content-type': contentTypeOf(name) } });
  }, 'open'),
  // The icon of a site: one colour for each host.
  '/s2/favicons': get(({ query }) => {
    const address = query.get('domain_url') ?? '';
    const host = URL.canParse(address) ? new URL(address).host : address;
    const [red = 0, green = 0, blue = 0] = createHash('md5').update(host).digest();
    return png(drawDisc(Math.min(Number(query.get('sz')) || 32, 256), [red / 2 + 64, green / 2 + 64, blue / 2 + 64]));
  }, 'open'),
};
