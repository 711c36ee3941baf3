/**
 * Draws the pictures of the application, the tray and the page heads from the product's mark. Run it after a change of
 * the mark (`npx node scripts/pictures/make-pictures.ts`) and commit what it writes.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { type Page, chromium } from 'playwright';
import { PRODUCT_MARK } from '../../pages/icons/product-mark.ts';
import { CHROMIUM } from '../../testing/chromium.ts';
import * as illustrations from './illustrations.ts';

const INK = '#121212';
const PAPER = '#FFFFFF';
const ACCENT = '#3DAEFF';

const ringEnd = PRODUCT_MARK.indexOf('Z') + 1;
const ring = PRODUCT_MARK.slice(0, ringEnd);
const satellite = PRODUCT_MARK.slice(ringEnd);

/** The mark alone. It covers 20 of its 24 units, so this view box leaves a narrow edge. */
const mark = (ringColour: string, satelliteColour = ringColour, edge = 0.5) => `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="${2 - edge} ${2 - edge} ${20 + 2 * edge} ${20 + 2 * edge}">
    <path d="${ring}" fill="${ringColour}"/>
    <path d="${satellite}" fill="${satelliteColour}"/>
  </svg>`;

/** The mark on its tile, in units of 1024 pixels. A faint rim keeps the tile apart from a dark dock or task bar. */
function tile({ edge, radius, logo, rim }: { edge: number; radius: number; logo: number; rim: number }) {
  const side = 1024 - 2 * edge;
  const scale = logo / 20;
  const offset = 512 - 12 * scale;
  return `
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1024 1024">
      <linearGradient id="ground" x2="0" y2="1"><stop stop-color="#2B3038"/><stop offset="1" stop-color="#0D0F12"/></linearGradient>
      <linearGradient id="light" x2="0" y2="1"><stop stop-color="#FFFFFF" stop-opacity=".24"/><stop offset="1" stop-color="#FFFFFF" stop-opacity=".08"/></linearGradient>
      <linearGradient id="satellite" x2="0" y2="1"><stop stop-color="#6CC4FF"/><stop offset="1" stop-color="#1E90F5"/></linearGradient>
      <rect x="${edge}" y="${edge}" width="${side}" height="${side}" rx="${radius}" fill="url(#ground)"/>
      <rect x="${edge + rim / 2}" y="${edge + rim / 2}" width="${side - rim}" height="${side - rim}" rx="${radius - rim / 2}"
        fill="none" stroke="url(#light)" stroke-width="${rim}"/>
      <g transform="translate(${offset} ${offset}) scale(${scale})">
        <path d="${ring}" fill="${PAPER}"/>
        <path d="${satellite}" fill="url(#satellite)"/>
      </g>
    </svg>`;
}

/** macOS leaves an edge around the tile of an application; elsewhere the tile fills its square. */
const macTile = tile({ edge: 100, radius: 186, logo: 520, rim: 6 });
const fullTile = tile({ edge: 16, radius: 220, logo: 640, rim: 8 });
/** In the smallest sizes the mark needs the room. */
const smallTile = tile({ edge: 0, radius: 200, logo: 800, rim: 40 });
const squareTile = tile({ edge: 0, radius: 0, logo: 600, rim: 0 });

async function draw(page: Page, svg: string, width: number, height = width): Promise<Buffer> {
  await page.setViewportSize({ width, height });
  await page.setContent(`<style>body{margin:0}svg{display:block;width:${width}px;height:${height}px}</style>${svg}`);
  return page.screenshot({ omitBackground: true });
}

/** An ICO file: a directory of 16 bytes for each picture, then the PNG files. */
function ico(pictures: ReadonlyMap<number, Buffer>): Buffer {
  const head = Buffer.alloc(6 + 16 * pictures.size);
  head.writeUInt16LE(1, 2);
  head.writeUInt16LE(pictures.size, 4);
  let entry = 6;
  let offset = head.length;
  for (const [size, png] of pictures) {
    head.writeUInt8(size % 256, entry); // 0 stands for 256
    head.writeUInt8(size % 256, entry + 1);
    head.writeUInt16LE(1, entry + 4);
    head.writeUInt16LE(32, entry + 6);
    head.writeUInt32LE(png.length, entry + 8);
    head.writeUInt32LE(offset, entry + 12);
    entry += 16;
    offset += png.length;
  }
  return Buffer.concat([head, ...pictures.values()]);
}

/** Types of the PNG pictures in an ICNS file; some sizes come twice, for screens of double density. */
const ICNS_TYPES: readonly (readonly [type: string, size: number])[] = [
  ['ic11', 32],
  ['ic12', 64],
  ['ic07', 128],
  ['ic13', 256],
  ['ic08', 256],
  ['ic14', 512],
  ['ic09', 512],
  ['ic10', 1024],
];

/** An ICNS file: blocks of a type, a length that counts the block's own head, and a PNG file. */
function icns(pictures: ReadonlyMap<number, Buffer>): Buffer {
  const block = (type: string, content: Buffer) => {
    const head = Buffer.alloc(8);
    head.write(type, 'latin1');
    head.writeUInt32BE(content.length + 8, 4);
    return Buffer.concat([head, content]);
  };
  return block('icns', Buffer.concat(ICNS_TYPES.map(([type, size]) => block(type, pictures.get(size)!))));
}

const browser = await chromium.launch(CHROMIUM);
const page = await browser.newPage();

async function drawAll(svg: string, sizes: readonly number[]): Promise<Map<number, Buffer>> {
  const pictures = new Map<number, Buffer>();
  for (const size of sizes) pictures.set(size, await draw(page, svg, size));
  return pictures;
}

function write(path: string, content: Buffer) {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}

const full = new Map([
  ...(await drawAll(smallTile, [16, 24, 32])),
  ...(await drawAll(fullTile, [48, 64, 128, 256, 512, 1024])),
]);
for (const [size, png] of full) write(`resources/icons/${size}x${size}.png`, png);
write('resources/icon.png', full.get(1024)!);
write('resources/icon.ico', ico(new Map([...full].filter(([size]) => size <= 256))));
write('resources/icon.icns', icns(await drawAll(macTile, [32, 64, 128, 256, 512, 1024])));

// macOS colours a template picture itself; the others show the picture on light and on dark bars alike.
write('resources/trayTemplate.png', await draw(page, mark('#000000', '#000000', 2.5), 22));
write('resources/trayTemplate@2x.png', await draw(page, mark('#000000', '#000000', 2.5), 44));
write('resources/tray.png', await draw(page, smallTile, 22));
write('resources/tray@2x.png', await draw(page, smallTile, 44));
write('resources/tray.ico', ico(await drawAll(smallTile, [16, 20, 24, 32, 48])));

write('assets/logo/favicon_v2.png', await draw(page, mark(INK, ACCENT), 600));
write('assets/logo/favicon-dark_v2.png', await draw(page, mark(PAPER, ACCENT), 600));
write('assets/logo/apple-touch_v2.png', await draw(page, squareTile, 180));
write('assets/logo/favicon_v2.ico', ico(await drawAll(smallTile, [16, 32, 48])));

// Half of the window at the first start, for screens of double density. The pictures hold no words, so both editions
// show the same.
const slides = {
  pic_1: illustrations.localFiles,
  pic_1_cn: illustrations.localFiles,
  pic_2: illustrations.webAutomation,
  pic_2_cn: illustrations.webAutomation,
  pic_3: illustrations.smallWindowElsewhere,
  pic_windows: illustrations.smallWindowOnWindows,
};
for (const [name, svg] of Object.entries(slides)) write(`assets/img/${name}.png`, await draw(page, svg, 1024, 1536));
write('assets/img/breakDown.png', await draw(page, illustrations.brokenPage, 320));

await browser.close();
