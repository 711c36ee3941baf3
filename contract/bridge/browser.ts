import type { Done, Failure, Outcome, Timed } from './outcome.ts';
import { event, operation } from './table.ts';
import type { Bounds } from './tabs.ts';

/** Where the agent browser lies in the main window; a negative position hides it. */
export type BrowserBounds = Bounds;
export interface BrowserViewState {
  isCreated: boolean;
  isLoading: boolean;
  url: string;
  title: string;
  canGoBack: boolean;
  canGoForward: boolean;
}
export interface Point {
  x: number;
  y: number;
}
/** The arguments of browser actions as the agent sends them. */
export interface BrowserActionParams {
  url?: string;
  selector?: string;
  /** Between 0 and 1, or the JSON text of such a point. */
  normalized_position?: Point | string;
  click_count?: number;
  button?: 'left' | 'right' | 'middle';
  delay?: number;
  text?: string;
  clear?: boolean;
  key?: string;
  modifiers?: string[];
  direction?: 'up' | 'down' | 'left' | 'right';
  distance?: number;
  state?: string;
  timeout?: number;
  script?: string;
  file_path?: string;
  structure_file_path?: string;
  task_description?: string;
}
export interface OverlayFeedback {
  showOverlay: boolean;
  actionType?: string;
  params?: { selector?: string; position?: Point; direction?: string; typeText?: string };
  description?: string;
}
/** A page's structure, with short names because the agent reads it as text. */
export interface CompactPageStructure {
  u: string;
  t: string;
  v: [width: number, height: number];
  s: [x: number, y: number];
  h: number;
  c: number;
  e: {
    i: number;
    s: string;
    t: string;
    n: string;
    p: [x: number, y: number];
    a?: { ph?: string; v?: string; exp?: '1'; chk?: '1' };
  }[];
  f?: string;
}
type Acted = (Done | Failure) & Partial<Timed>;
type Act = (params: BrowserActionParams) => Acted;

/** Every operation acts on the agent browser of the calling tab. */
export const browserBridge = {
  create: operation<(bounds: BrowserBounds) => Outcome>('browser:create'),
  destroy: operation<() => Outcome>('browser:destroy'),
  getState: operation<() => BrowserViewState | Failure>('browser:get-state'),
  setBounds: operation<(bounds: BrowserBounds) => Outcome>('browser:set-bounds'),
  setZoom: operation<(factor: number) => Outcome>('browser:set-zoom'),
  navigate: operation<(params: { url: string }) => Acted & { url?: string; title?: string }>('browser:navigate'),
  goBack: operation<() => Outcome>('browser:go-back'),
  goForward: operation<() => Outcome>('browser:go-forward'),
  reload: operation<() => Outcome>('browser:reload'),
  click: operation<Act>('browser:click'),
  type: operation<Act>('browser:type'),
  pressKey: operation<Act>('browser:press-key'),
  scroll: operation<Act>('browser:scroll'),
  hover: operation<Act>('browser:hover'),
  screenshot:
    operation<
      (params?: {
        file_path?: string;
      }) => Acted & { image?: string; format?: 'png'; width?: number; height?: number; file_path?: string }
    >('browser:screenshot'),
  getDOM: operation<
    (params?: { file_path?: string; structure_file_path?: string }) => Acted & {
      html?: string;
      compact_structure?: CompactPageStructure;
      structure_file_path?: string;
      url?: string;
      title?: string;
      file_path?: string;
    }
  >('browser:get-dom'),
  htmlToMarkdown:
    operation<(params: { file_path: string }) => Acted & { file_path?: string }>('browser:html-to-markdown'),
  waitFor: operation<Act>('browser:wait-for'),
  evaluate: operation<(params: { script: string }) => Acted & { result?: unknown }>('browser:evaluate'),
  overlayCreate: operation<(params: { bounds: BrowserBounds }) => Outcome>('browser:overlay-create'),
  overlayDestroy: operation<() => Outcome>('browser:overlay-destroy'),
  overlaySetBounds: operation<(bounds: BrowserBounds) => Outcome>('browser:overlay-set-bounds'),
  overlayShowFeedback: operation<(feedback: OverlayFeedback) => Outcome>('browser:overlay-show-feedback'),

  onNavigate: event<{ url: string; title: string }>('browser:navigated'),
  onLoadStart: event<{ url: string }>('browser:load-started'),
  onLoadFinish: event<{ url: string; title: string }>('browser:load-finished'),
  onError: event<{ errorCode: number; errorDescription: string; url: string }>('browser:load-failed'),
  onLog: event<{ level: 'log' | 'warn' | 'error'; message: string }>('browser:overlay-log'),
};
