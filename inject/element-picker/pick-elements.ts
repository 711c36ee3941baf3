import type { PickerCommand, PickerReport } from '#contract/frames/element-picker.ts';
import type { describeElement } from './describe-element.ts';
import type { drawMarks, Marks } from './draw-marks.ts';

interface PickerControl {
  readonly enable: () => void;
  readonly disable: () => void;
  readonly fullyDisable: () => void;
  readonly isEnabled: () => boolean;
  readonly getSelectedElement: () => Element | null;
  readonly updateSelected: (element: Element | null) => void;
  readonly sendToggleMessage: (enabled?: boolean) => void;
}

declare global {
  interface Window {
    __iframeHighlightInitialized?: boolean;
    __iframeHighlightControl?: PickerControl;
    __iframeHighlightCleanup?: () => void;
  }
}

/** Lets the page around this one's frame see what the user points at. Stands alone as text, with its two helpers. */
export function pickElements(describe: typeof describeElement, makeMarks: typeof drawMarks): void {
  if (parent === window || window.__iframeHighlightInitialized) return;
  window.__iframeHighlightInitialized = true;

  let marks: Marks;
  let highlightEnabled = true;
  let selectedElement: Element | null = null;

  // The page doesn't know who frames it.
  const tell = (report: PickerReport) => parent.postMessage({ ...report, source: 'iframe-highlight-injector' }, '*');
  const isPickable = (target: EventTarget | null): target is Element =>
    target instanceof Element && target !== document.documentElement && target !== document.body;

  const updateSelectedHighlight = (element: Element | null = null) => {
    selectedElement = element;
    marks.select(element);
  };

  const handleMouseOver = ({ target }: Event) => {
    if (!highlightEnabled || !isPickable(target)) return;
    if (target === selectedElement) {
      marks.hover(null);
      return;
    }
    marks.hover(target);
    tell({ type: 'iframe-element-hover', data: describe(target) });
  };

  const handleMouseOut = () => {
    if (!highlightEnabled) return;
    marks.hover(null);
    tell({ type: 'iframe-element-hover', data: null });
  };

  const handleClick = (event: Event) => {
    const { target } = event;
    if (!isPickable(target)) return;
    if (highlightEnabled && !target.matches('input, textarea, select, button, a')) {
      event.preventDefault();
      event.stopPropagation();
    }
    updateSelectedHighlight(target);
    marks.hover(null);
    tell({ type: 'iframe-element-click', data: describe(target) });
  };

  const enableHighlight = () => {
    highlightEnabled = true;
    document.addEventListener('mouseover', handleMouseOver, true);
    document.addEventListener('mouseout', handleMouseOut, true);
    document.addEventListener('click', handleClick);
    marks.setVisible(true);
  };
  const disableHighlight = () => {
    highlightEnabled = false;
    marks.hover(null);
  };
  const fullyDisableHighlight = () => {
    disableHighlight();
    document.removeEventListener('mouseover', handleMouseOver, true);
    document.removeEventListener('mouseout', handleMouseOut, true);
    document.removeEventListener('click', handleClick);
    marks.setVisible(false);
  };
  const setHighlight = (isOn: boolean) => (isOn ? enableHighlight() : disableHighlight());

  const find = (selector = ''): Element | null => {
    try {
      return selector ? document.querySelector(selector) : null;
    } catch (error) {
      console.warn('Invalid selector:', error);
      return null;
    }
  };

  const handleParentMessage = ({ source, data }: MessageEvent<PickerCommand | null | undefined>) => {
    if (source !== parent) return;
    if (data?.type === 'iframe-highlight-toggle') setHighlight(data.enabled);
    else if (data?.type === 'enable-iframe-highlight') enableHighlight();
    else if (data?.type === 'disable-iframe-highlight') disableHighlight();
    else if (data?.type === 'toggle-iframe-highlight') setHighlight(data.enabled ?? !highlightEnabled);
    else if (data?.type === 'update-selected-element') updateSelectedHighlight(find(data.selector));
    else if (data?.type === 'clear-selected-element') updateSelectedHighlight();
  };

  const start = () => {
    marks = makeMarks();
    enableHighlight();
    addEventListener('message', handleParentMessage);
    window.__iframeHighlightControl = {
      enable: enableHighlight,
      disable: disableHighlight,
      fullyDisable: fullyDisableHighlight,
      isEnabled: () => highlightEnabled,
      getSelectedElement: () => selectedElement,
      updateSelected: updateSelectedHighlight,
      sendToggleMessage: (enabled) => tell({ type: 'iframe-highlight-status', enabled: enabled || highlightEnabled }),
    };
    window.__iframeHighlightCleanup = () => {
      fullyDisableHighlight();
      removeEventListener('message', handleParentMessage);
      marks.remove();
      delete window.__iframeHighlightInitialized;
      delete window.__iframeHighlightCleanup;
    };
    const { userAgent } = navigator;
    tell({ type: 'iframe-highlight-ready', data: { url: location.href, userAgent, timestamp: Date.now() } });
  };
  if (document.body) start();
  else addEventListener('DOMContentLoaded', start, { once: true });
}
