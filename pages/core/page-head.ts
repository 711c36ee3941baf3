import { type PageRoute, UNNAMED_PAGE_TITLE } from '#contract/routes.ts';

// Used by the build, not by the pages: what stands in the head of each exported page.

const TITLE = 'Orbisk Agent: Minimize Effort, Maximize Intelligence';
const DESCRIPTION =
  'Discover Orbisk Agent, your AI supercompanion, enhancing creativity and productivity with tools for meditation, ' +
  'podcast, coding, analysis, and more!';
const KEYWORDS =
  'Orbisk Agent, MCP, MCP agent, MCP server, multi-agent, multi-agent collaboration, autonomous agent, ' +
  'AI coding, AI coding assistant, code generation, AI website builder, AI app builder, AI assistant, ' +
  'personal AI assistant, desktop AI assistant, AI companion, AI agent, AI productivity, task automation, ' +
  'scheduled tasks, AI research, data analysis, AI voice, text to speech, AI podcast, AI image, ' +
  'image generation, AI video, AI writing, AI presentation, AI documents, document summary, AI translation, ' +
  'interview preparation';
const ICON = '/assets/logo/favicon_v2.png?v=4';
const DARK_ICON = '/assets/logo/favicon-dark_v2.png?v=4';

type Attributes = Readonly<Record<string, string>>;
export type HeadTag = readonly [tag: 'title' | 'meta' | 'link' | 'style', attributes: Attributes, text?: string];

const named = (entries: Attributes): HeadTag[] =>
  Object.entries(entries).map(([name, content]) => ['meta', { name, content }]);
const preview = (entries: Attributes): HeadTag[] =>
  Object.entries(entries).map(([property, content]) => ['meta', { property, content }]);
const icons = (rel: string): HeadTag[] => [
  ['link', { rel, href: ICON, media: '(prefers-color-scheme: light)' }],
  ['link', { rel, href: DARK_ICON, media: '(prefers-color-scheme: dark)' }],
];

/** Title, description and icon; the page that shows slides to others also says what search engines and links show. */
export function pageHead(route: PageRoute, siteOrigin: string): HeadTag[] {
  if (route === '/mini-chat' || route === '/browser-overlay') {
    // The page is transparent: nothing may flash before the page's first script.
    return [...pageHead('/', siteOrigin), ['style', {}, 'html,body{background:transparent}']];
  }
  if (route !== '/ppt/interact') {
    return [
      ['title', {}, UNNAMED_PAGE_TITLE],
      ...named({ description: 'AI-powered productivity assistant' }),
      ['link', { rel: 'icon', href: '/favicon_v2.ico' }],
    ];
  }
  const image = siteOrigin + ICON;
  return [
    ['title', {}, TITLE],
    ...named({ description: DESCRIPTION, keywords: KEYWORDS }),
    ['link', { rel: 'manifest', href: '/manifest.json', crossorigin: 'use-credentials' }],
    ['link', { rel: 'canonical', href: `${siteOrigin}/` }],
    ['link', { rel: 'alternate', hreflang: 'en', href: `${siteOrigin}/` }],
    ['link', { rel: 'alternate', hreflang: 'x-default', href: `${siteOrigin}/` }],
    ...named({
      'apple-mobile-web-app-capable': 'yes',
      'apple-mobile-web-app-status-bar-style': 'black-translucent',
    }),
    ...preview({
      'og:title': TITLE,
      'og:description': DESCRIPTION,
      'og:url': siteOrigin,
      'og:site_name': new URL(siteOrigin).host,
      'og:image': image,
      'og:image:width': '600',
      'og:image:height': '600',
      'og:image:alt': 'orbisk-logo',
      'og:type': 'website',
    }),
    ...named({
      'twitter:card': 'summary_large_image',
      'twitter:title': TITLE,
      'twitter:description': DESCRIPTION,
      'twitter:image': image,
      'twitter:image:width': '600',
      'twitter:image:height': '600',
      'twitter:image:alt': 'orbisk-logo',
    }),
    ...icons('shortcut icon'),
    ...icons('icon'),
    ['link', { rel: 'apple-touch-icon', href: '/assets/logo/apple-touch_v2.png' }],
  ];
}
