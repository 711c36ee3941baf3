import { readFile } from 'node:fs/promises';

type Say = (english: string, chinese: string) => string;

const STYLE = `* { box-sizing: border-box; }
body { margin: 0; color: #1d3a36; background: #f6f1e7; font: 17px/1.6 system-ui, "Noto Sans SC", sans-serif; }
header, main, footer { max-width: 1040px; margin: auto; padding: 24px 32px; }
header { display: flex; flex-wrap: wrap; gap: 8px 24px; align-items: baseline; }
header b { flex: 1 0 auto; font-size: 20px; }
a { color: inherit; }
h1 { margin: 0 0 12px; font-size: clamp(32px, 5vw, 60px); line-height: 1.1; }
.hero { padding: 72px 32px; border-radius: 24px; color: #fff; background: url("evening.svg") center / cover; }
.cards { display: grid; grid-template-columns: repeat(auto-fit, minmax(240px, 1fr)); gap: 24px; margin: 32px 0; }
.card { padding: 24px; border-radius: 16px; background: #fff; }
button { padding: 10px 20px; border: 0; border-radius: 99px; color: #fff; background: #a4552d; font: inherit; cursor: pointer; }
footer { opacity: .7; }
`;

const page = (say: Say, content: string) => `<!doctype html>
<html lang="${say('en', 'zh')}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${say('The harbour town', '港口小镇')}</title>
<link rel="stylesheet" href="site.css"></head>
<body>
<header><b>${say('The harbour town', '港口小镇')}</b><a href="index.html">${say('Home', '首页')}</a><a href="ferry.html">${say('The ferry', '渡轮')}</a></header>
<main>${content}</main>
<footer>${say('Fish market, old pier, and a tram up the hill.', '鱼市、旧码头，还有上山的电车。')}</footer>
</body>
</html>
`;

const home = (say: Say) => `
<section class="hero"><h1>${say('Come for the tide', '为潮汐而来')}</h1><p>${say('Stay for the evening.', '为夜色而留。')}</p>
<button onclick="this.textContent = '${say('See you there', '到时见')}'">${say('Plan a day', '安排一日游')}</button></section>
<div class="cards">
<div class="card"><h2>${say('Fish market', '鱼市')}</h2><p>${say('Every morning, from six.', '每天早上六点开市。')}</p></div>
<div class="card"><h2>${say('Old pier', '旧码头')}</h2><p>${say('The ferry leaves at high water.', '渡轮在涨潮时出发。')}</p></div>
<div class="card"><h2>${say('Tram', '电车')}</h2><p>${say('Up the hill in ten minutes.', '十分钟上山。')}</p></div></div>`;

const ferry = (say: Say) => `<h1>${say('The ferry', '渡轮')}</h1>
<p>${say('It needs two metres of water, so it waits at low tide.', '它需要两米深的水，退潮时会停航。')}</p>`;

/** A small website as an agent makes it, file by file. */
export async function harbourSite(say: Say): Promise<readonly (readonly [name: string, content: Uint8Array])[]> {
  const texts = { 'index.html': page(say, home(say)), 'ferry.html': page(say, ferry(say)), 'site.css': STYLE };
  const picture = await readFile(new URL('samples/media/evening.svg', import.meta.url));
  return [
    ...Object.entries(texts).map(([name, text]) => [name, new TextEncoder().encode(text)] as const),
    ['evening.svg', picture],
  ];
}
