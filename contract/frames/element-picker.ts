import type { PickedElement } from './picked-element.ts';

// A hosted site brings a picker of its own, which works only in a frame: it tells the page around it what the user
// points at. The two are of different origins.

/** What the picker tells, each with the `source` "iframe-highlight-injector". */
export type PickerReport =
  | {
      readonly type: 'iframe-highlight-ready';
      readonly data: { readonly url: string; readonly userAgent: string; readonly timestamp: number };
    }
  /** Without an element the pointer has left one. */
  | { readonly type: 'iframe-element-hover'; readonly data: PickedElement | null }
  | { readonly type: 'iframe-element-click'; readonly data: PickedElement }
  | { readonly type: 'iframe-highlight-status'; readonly enabled: boolean };

/** What the picker obeys. While it is off, clicks do what the site wants, and are still told. */
export type PickerCommand =
  | { readonly type: 'iframe-highlight-toggle'; readonly enabled: boolean }
  | { readonly type: 'enable-iframe-highlight' | 'disable-iframe-highlight' }
  /** Without a state it takes the opposite one. */
  | { readonly type: 'toggle-iframe-highlight'; readonly enabled?: boolean }
  /** Without a selector, or with one that fits nothing, no element is selected. */
  | { readonly type: 'update-selected-element'; readonly selector?: string }
  | { readonly type: 'clear-selected-element' };
