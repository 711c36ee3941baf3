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
  /** The user has begun to fill something in there, which would be lost with the page. */
  isFilledIn: boolean;
}
export interface Point {
  x: number;
  y: number;
}
/**
 * The arguments of browser actions as the agent sends them. It is a language model, so numbers, points and lists may
 * also come as their text.
 */
export interface BrowserActionParams {
  url?: string;
  /** " >>> " leads into a web component or a frame, as in the selectors of `CompactPageStructure`. */
  selector?: string;
  /** Between 0 and 1. */
  normalized_position?: Point | string;
  click_count?: number | string;
  button?: 'left' | 'right' | 'middle';
  delay?: number | string;
  text?: string;
  clear?: boolean;
  key?: string;
  modifiers?: string[] | string;
  direction?: 'up' | 'down' | 'left' | 'right';
  distance?: number | string;
  state?: 'attached' | 'detached' | 'visible' | 'hidden';
  timeout?: number | string;
  file_path?: string;
  structure_file_path?: string;
  task_description?: string;
  typeText?: string;
}
export type BrowserActionType =
  | 'navigate'
  | 'goBack'
  | 'goForward'
  | 'reload'
  | 'click'
  | 'type'
  | 'scroll'
  | 'hover'
  | 'screenshot'
  | 'waitFor'
  | 'getDOM';
/** What the overlay shows. A field that is absent stays as it was. */
export interface OverlayFeedback {
  /** False hides the overlay, everything else shows it. */
  showOverlay?: boolean;
  actionType?: BrowserActionType | null;
  /** Null takes the pointer away. */
  params?: { selector?: string; position?: Point; direction?: string; typeText?: string } | null;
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
  /** How many there are, when the list holds only some. */
  all?: number;
  e: {
    i: number;
    s: string;
    t: string;
    n: string;
    p: [x: number, y: number];
    a?: { ph?: string; v?: string; exp?: '1'; chk?: '1' };
  }[];
  /** Why nothing is listed: there may be elements all the same. */
  error?: string;
  f?: string;
}
/** What has happened that the page itself doesn't show, such as a download. */
export interface News {
  news?: string[];
}
type Acted = (Done | Failure) & Partial<Timed> & News;
type Act = (params: BrowserActionParams) => Acted;
export interface NavigateParams {
  url: string;
  /** For a local file, which the caller has asked the user about: the chat's folder, whose files it may load. */
  folder?: string;
}
export type NavigateAnswer = Acted & {
  url: string;
  title: string;
  /** The address was that of a file, and the page before it stays. */
  isDownload?: boolean;
};
export type ScreenshotAnswer = Acted & {
  /** In base64. */
  image: string;
  format: 'png';
  width: number;
  height: number;
  file_path?: string;
};
export type PageAnswer = Acted & {
  url: string;
  title: string;
  html?: string;
  /** Absent when it was so large that it went to a file. */
  compact_structure?: CompactPageStructure;
  structure_file_path?: string;
  file_path?: string;
};

/** Every operation acts on the agent browser of the calling tab. */
export const browserBridge = {
  create: operation<(bounds: BrowserBounds) => Outcome>('browser:create'),
  destroy: operation<() => Outcome>('browser:destroy'),
  getState: operation<() => BrowserViewState | Failure>('browser:get-state'),
  setBounds: operation<(bounds: BrowserBounds) => Outcome>('browser:set-bounds'),
  /** Without it the user has the browser: their clicks may copy, and open file dialogs. */
  setAgentControl: operation<(isAgents: boolean) => Outcome>('browser:set-agent-control'),
  navigate: operation<(params: NavigateParams) => NavigateAnswer | Failure>('browser:navigate'),
  goBack: operation<() => Outcome & News>('browser:go-back'),
  goForward: operation<() => Outcome & News>('browser:go-forward'),
  reload: operation<() => Outcome & News>('browser:reload'),
  click: operation<Act>('browser:click'),
  type: operation<Act>('browser:type'),
  pressKey: operation<Act>('browser:press-key'),
  scroll: operation<Act>('browser:scroll'),
  hover: operation<Act>('browser:hover'),
  waitFor: operation<Act>('browser:wait-for'),
  screenshot: operation<(params?: { file_path?: string }) => ScreenshotAnswer | Failure>('browser:screenshot'),
  getDOM:
    operation<
      (params?: { selector?: string; file_path?: string; structure_file_path?: string }) => PageAnswer | Failure
    >('browser:get-dom'),
  /** Writes beside the file. The caller has asked the user about both, unless they lie in the browser's own folder. */
  htmlToMarkdown:
    operation<(params: { file_path: string }) => Acted & { file_path?: string }>('browser:html-to-markdown'),
  overlayCreate: operation<(params: { bounds: BrowserBounds }) => Outcome>('browser:overlay-create'),
  overlayDestroy: operation<() => Outcome>('browser:overlay-destroy'),
  overlaySetBounds: operation<(bounds: BrowserBounds) => Outcome>('browser:overlay-set-bounds'),
  overlayShowFeedback: operation<(feedback: OverlayFeedback) => Outcome>('browser:overlay-show-feedback'),

  /** Events go to the page of the tab that owns the view. */
  onNavigate: event<{ url: string; title: string }>('browser:navigated'),
  onLoadStart: event<{ url: string }>('browser:load-started'),
  onLoadFinish: event<{ url: string; title: string }>('browser:load-finished'),
  /** Whether the user has begun to fill something in there, which would be lost with the tab's page, too. */
  onFilledIn: event<boolean>('browser:filled-in'),
  onError: event<{ errorCode: number; errorDescription: string; url: string }>('browser:load-failed'),
  /** The console of the overlay's page, in dev builds. */
  onLog: event<{ level: 'log' | 'warn' | 'error'; message: string }>('browser:overlay-log'),
};
