import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { WebsiteType } from '#contract/records/website-codes.ts';
import type { Cloud } from '../server/cloud.ts';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';

type Say = (english: string, chinese: string) => string;

const STYLE = `@font-face { font-family: Sail; src: url("sail.woff2"); }
* { box-sizing: border-box; }
body { margin: 0; width: 1280px; height: 720px; overflow: hidden; padding: 72px 96px; background: #f6f1e7; color: #1d3a36;
  font: 28px/1.5 system-ui, "Noto Sans SC", sans-serif; }
h1 { margin: 0 0 24px; font: 72px/1.1 Sail, serif; }
h2 { margin: 0 0 32px; font-size: 44px; }
.columns { display: grid; grid-template-columns: 1fr 1fr; gap: 48px; align-items: center; }
img { width: 100%; border-radius: 24px; }
.cover { display: grid; align-content: end; color: #fff; background: url("evening.svg") center / cover; }
.badge { display: inline-block; padding: 4px 20px; border-radius: 99px; background: #a4552d; color: #fff; rotate: -3deg; }
table { width: 100%; border-collapse: collapse; }
td, th { padding: 16px 8px; border-bottom: 2px solid #1d3a3633; text-align: left; }
`;

/** Draws into a canvas, as charts do: whoever keeps only what the page looks like loses it. */
const CHART = `<canvas id="tide" width="1088" height="420"></canvas>
<script>
  const pen = document.getElementById('tide').getContext('2d');
  pen.lineWidth = 6; pen.strokeStyle = '#2f6f62'; pen.beginPath();
  for (let x = 0; x <= 1088; x += 4) pen.lineTo(x, 210 - 160 * Math.sin(x / 86));
  pen.stroke();
</script>`;

const slides = (say: Say): readonly string[] => [
  `<body class="cover"><p><span class="badge">${say('Summer', '夏季')}</span></p>
<h1>${say('A harbour for everybody', '属于每个人的港口')}</h1><p>${say('What changes until spring', '到春天会有哪些变化')}</p>`,

  `<body><h2>${say('Where we are', '现状')}</h2><div class="columns">
<div><p>${say('The old pier carries <b>400 people</b> a day.', '旧码头每天运送 <b>400 人</b>。')}</p>
<p>${say('In August it is twice as many.', '八月份翻一番。')}</p></div>
<img src="ferry.svg" alt="${say('A ferry', '渡轮')}"></div>`,

  `<body><h2>${say('High and low water', '涨潮与落潮')}</h2>
<table><tr><th>${say('Time', '时间')}<th>${say('Height', '高度')}<tr><td>06:12<td>0.4 m<tr><td>12:31<td>3.8 m<tr><td>18:40<td>0.5 m</table>`,

  `<body><h2>${say('The tide of one day', '一天的潮汐')}</h2>${CHART}`,

  `<body><h2>${say('Three steps', '三个步骤')}</h2><ol>
<li>${say('A second pier, in March', '三月：第二个码头')}</li>
<li>${say('A roof for those who wait, in April', '四月：候船棚')}</li>
<li>${say('Tickets without paper, in May', '五月：电子船票')}</li></ol><img src="morning.svg" alt="" style="width: 320px">`,

  `<body class="cover"><h1>${say('Come aboard', '欢迎上船')}</h1><p><a href="https://example.com" style="color: inherit">example.com</a></p>`,
];

interface DeckFile {
  readonly name: string;
  readonly content: Uint8Array;
}

const text = (name: string, content: string): DeckFile => ({ name, content: new TextEncoder().encode(content) });
const file = async (name: string, address: string | URL): Promise<DeckFile> => ({
  name,
  content: await readFile(fileURLToPath(address)),
});

export interface Deck {
  /** Names of the pages, in their order. */
  readonly slides: readonly string[];
  readonly files: readonly DeckFile[];
}

const FOLDER = 'harbour-deck';
export const deckPath = (name: string) => `${FOLDER}/${name}`;

/** Puts a deck among the files of a chat, and publishes it. */
export function publishDeck({ objects, sites }: Pick<Cloud, 'objects' | 'sites'>, chatId: number, deck: Deck) {
  for (const { name, content } of deck.files)
    objects.put(chatObject(chatId, deckPath(name)), content, contentTypeOf(name));
  return sites.add(chatId, {
    website_type: WebsiteType.PPT,
    project_type: 'webPPT',
    dist_path: `/workspace/${FOLDER}`,
    extra_params: JSON.stringify({ slides_files: deck.slides }),
  });
}

/** A deck as an agent makes it: six pages with pictures, a font of their own, and a chart that a script draws. */
export async function makeDeck(say: Say, language: string): Promise<Deck> {
  const title = say('The new harbour', '新港口');
  const pages = slides(say).map((body, index) => {
    const head = `<meta charset="utf-8"><title>${title}</title><link rel="stylesheet" href="deck.css">`;
    return text(
      `slide-${index + 1}.html`,
      `<!doctype html>\n<html lang="${language}">\n<head>${head}</head>\n${body}\n</body>\n</html>\n`,
    );
  });
  const pictures = ['morning.svg', 'ferry.svg', 'evening.svg'].map((name) =>
    file(name, new URL(`samples/media/${name}`, import.meta.url)),
  );
  const font = file('sail.woff2', import.meta.resolve('katex/dist/fonts/KaTeX_Caligraphic-Bold.woff2'));
  const files = [...pages, text('deck.css', STYLE), ...(await Promise.all([...pictures, font]))];
  return { slides: pages.map(({ name }) => name), files };
}
