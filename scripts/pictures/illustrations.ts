import { PRODUCT_MARK } from '../../pages/icons/product-mark.ts';

/** The pictures of the first start, as SVG: night sky, rings around the middle, and a scene on top. */

const ACCENT = '#3DAEFF';

const ring = (radius: number) => `<circle cx="256" cy="384" r="${radius}" stroke="#FFFFFF" stroke-opacity=".1"/>`;

const mark = (x: number, y: number, side: number, colour: string) =>
  `<path d="${PRODUCT_MARK}" fill="${colour}" transform="translate(${x - 0.1 * side} ${y - 0.1 * side}) scale(${side / 20})"/>`;

const box = (x: number, y: number, width: number, height: number, radius: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}" ${more}/>`;

const scene = (content: string) => `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 768" fill="none">
    <linearGradient id="night" x2=".4" y2="1"><stop stop-color="#171C26"/><stop offset="1" stop-color="#0B0D12"/></linearGradient>
    <radialGradient id="glow"><stop stop-color="#1E90F5" stop-opacity=".5"/><stop offset="1" stop-color="#1E90F5" stop-opacity="0"/></radialGradient>
    <filter id="lift" filterUnits="userSpaceOnUse" x="-512" y="-768" width="1536" height="2304"><feDropShadow dy="12" stdDeviation="16" flood-opacity=".4"/></filter>
    <path d="M0 0h512v768H0z" fill="url(#night)"/>
    <circle cx="256" cy="384" r="330" fill="url(#glow)"/>
    ${[120, 190, 260, 330].map(ring).join('')}
    ${content}
  </svg>`;

/** A sheet in the colour of its kind, on a ring around the folder. */
function sheet(angle: number, radius: number, colour: string) {
  const x = 256 + radius * Math.cos((angle * Math.PI) / 180);
  const y = 384 - radius * Math.sin((angle * Math.PI) / 180);
  return `
    <g transform="translate(${x.toFixed(1)} ${y.toFixed(1)})" filter="url(#lift)">
      ${box(-29, -29, 58, 58, 16, '#FFFFFF')}
      <path d="M-10-16H4l9 9v20a3 3 0 0 1-3 3h-20a3 3 0 0 1-3-3v-26a3 3 0 0 1 3-3z" fill="${colour}"/>
      <path d="M-6 2H6M-6 9H6" stroke="#FFFFFF" stroke-width="2.5" stroke-linecap="round"/>
    </g>`;
}

export const localFiles = scene(`
  ${sheet(100, 190, '#FE3666')}${sheet(38, 190, '#04AC2C')}${sheet(-28, 190, '#FF8C21')}
  ${sheet(-95, 190, '#0296FF')}${sheet(205, 190, '#8B5CF6')}${sheet(158, 190, '#4B5563')}
  <g filter="url(#lift)">
    <path d="M176 336a14 14 0 0 1 14-14h42a14 14 0 0 1 10 4l12 12h68a14 14 0 0 1 14 14v60H176z" fill="${ACCENT}"/>
    <path d="M176 360h160v72a14 14 0 0 1-14 14H190a14 14 0 0 1-14-14z" fill="#7CCBFF"/>
  </g>
  ${mark(230, 377, 52, '#FFFFFF')}`);

/** The agent's pointer; its tip is the given point. */
const pointer = (x: number, y: number) => `
  <path transform="translate(${x} ${y})" filter="url(#lift)" stroke="#FFFFFF" stroke-width="3" stroke-linejoin="round"
    d="M0 0l34 13a2 2 0 0 1 0 4l-14 5-5 14a2 2 0 0 1-4 0z" fill="#0D0D0D"/>`;

const field = (y: number, filled: number) => `
  ${box(100, y, 312, 38, 10, '#F3F4F6')}${box(116, y + 14, filled, 10, 5, '#9CA3AF')}`;

const done = (x: number, y: number) => `
  <circle cx="${x}" cy="${y}" r="11" fill="#22B573"/>
  <path d="M${x - 5} ${y}l4 4 7-7" stroke="#FFFFFF" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"/>`;

export const webAutomation = scene(`
  <g filter="url(#lift)">${box(72, 230, 368, 290, 20, '#FFFFFF')}</g>
  <circle cx="98" cy="254" r="5" fill="#D1D5DB"/><circle cx="114" cy="254" r="5" fill="#D1D5DB"/><circle cx="130" cy="254" r="5" fill="#D1D5DB"/>
  ${box(152, 243, 264, 22, 11, '#F3F4F6')}
  <path d="M72 278h368" stroke="#E5E7EB"/>
  ${box(100, 300, 120, 14, 7, '#111827')}
  ${field(332, 150)}${field(382, 210)}
  ${done(392, 351)}${done(392, 401)}
  ${box(100, 444, 132, 44, 12, '#1E90F5')}${box(134, 461, 64, 10, 5, '#FFFFFF')}
  <circle cx="214" cy="474" r="30" stroke="${ACCENT}" stroke-width="3" stroke-opacity=".55"/>
  <circle cx="214" cy="474" r="44" stroke="${ACCENT}" stroke-width="2" stroke-opacity=".25"/>
  ${pointer(214, 474)}`);

const key = (x: number, width: number, label: string) => `
  <g filter="url(#lift)">${box(x, 560, width, 60, 14, '#2A3140')}${box(x, 556, width, 58, 14, '#3A4356')}</g>
  <text x="${x + width / 2}" y="593" fill="#FFFFFF" font-family="Arial, 'Liberation Sans', sans-serif" font-size="22" text-anchor="middle">${label}</text>`;

const roundControls = ['#FF5F57', '#FEBC2E', '#28C840']
  .map((colour, index) => `<circle cx="${92 + 18 * index}" cy="214" r="5.5" fill="${colour}"/>`)
  .join('');
const lineControls =
  '<path d="M362 214h10M386 209h10v10h-10zM411 209l10 10M421 209l-10 10" stroke="#9AA4B5" stroke-width="1.6"/>';

/** The quick-input window over another program, and the keys that call it. */
const smallWindow = (controls: string) =>
  scene(`
    <g filter="url(#lift)">${box(68, 190, 376, 250, 18, '#1F2633', 'stroke="#FFFFFF" stroke-opacity=".12"')}</g>
    ${controls}
    ${box(92, 246, 200, 12, 6, '#3A4356')}${box(92, 272, 300, 12, 6, '#2D3545')}
    ${box(92, 298, 260, 12, 6, '#2D3545')}${box(92, 324, 310, 12, 6, '#2D3545')}
    <g filter="url(#lift)">${box(36, 374, 440, 96, 28, '#FFFFFF')}</g>
    ${mark(62, 402, 40, '#121212')}
    <path d="M122 406v32" stroke="${ACCENT}" stroke-width="3" stroke-linecap="round"/>
    ${box(134, 415, 190, 14, 7, '#D1D5DB')}
    <circle cx="430" cy="422" r="22" fill="#121212"/>
    <path d="M430 431v-18M422 421l8-8 8 8" stroke="#FFFFFF" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>
    ${key(168, 92, 'Alt')}${key(276, 60, 'A')}`);

export const smallWindowOnWindows = smallWindow(lineControls);
export const smallWindowElsewhere = smallWindow(roundControls);

/** For a page that could not be shown: the satellite has left its ring. Reads on light and on dark ground. */
export const brokenPage = `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 160" fill="none">
    <path d="${PRODUCT_MARK.slice(0, PRODUCT_MARK.indexOf('Z') + 1)}" fill="#9AA1AC" transform="translate(4 12) scale(5)"/>
    <path d="M112 40q26 18 24 62" stroke="#9AA1AC" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 9"/>
    <circle cx="133" cy="124" r="14" fill="${ACCENT}"/>
    <path d="M112 146h42" stroke="#9AA1AC" stroke-opacity=".5" stroke-width="3" stroke-linecap="round"/>
  </svg>`;
