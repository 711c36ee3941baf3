import { useEffect, useState, type RefObject } from 'react';
import type { Bounds } from '#contract/bridge/tabs.ts';
import { retry } from '#pages/core/retry.ts';

/** After this time a layout that moved has settled. */
const SETTLED_MS = 500;

type HostState = 'starting' | 'ready' | 'failed';

const nextFrame = () => new Promise((later) => requestAnimationFrame(later));

function measure(area: Element | null): Bounds | undefined {
  const { x, y, width, height } = area?.getBoundingClientRect() ?? new DOMRect();
  const bounds = { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
  // Without a strip above it the area is not laid out yet, and the tabs would cover the strip.
  return bounds.width > 0 && bounds.height > 0 && bounds.y > 0 ? bounds : undefined;
}

/** Tells the shell where the tabs lie, and opens the first one unless the window has kept its tabs through a reload. */
export function useTabHost(area: RefObject<Element | null>) {
  const [state, setState] = useState<HostState>('starting');
  const [beginnings, setBeginnings] = useState(0);

  useEffect(() => {
    let isGone = false;
    let isOpen = false;
    const start = async () => {
      isOpen = Boolean(await retry(() => openTabs(area), { tries: 4, firstPause: 300, isWanted: () => !isGone }));
      if (isGone && isOpen) void tabAPI.destroy();
      if (!isGone) setState(isOpen ? 'ready' : 'failed');
    };
    void start();
    return () => {
      isGone = true;
      if (isOpen) void tabAPI.destroy();
    };
  }, [area, beginnings]);

  useEffect(() => {
    if (state === 'ready') return followLayout(area);
    return undefined;
  }, [area, state]);

  const startAgain = () => {
    setState('starting');
    setBeginnings(beginnings + 1);
  };
  return { state, startAgain };
}

async function openTabs(area: RefObject<Element | null>): Promise<true> {
  let bounds = measure(area.current);
  while (!bounds) {
    await nextFrame();
    bounds = measure(area.current);
  }
  const host = await tabAPI.init({ bounds });
  if (!host.success) throw new Error(`Failed to init tab browser: ${host.error}`);
  if (host.hasTabs) return true;
  const tab = await tabAPI.createTab();
  if (!tab.success) throw new Error(`Failed to create initial tab: ${tab.error}`);
  return true;
}

export function syncBounds(area: Element | null): void {
  const bounds = measure(area);
  if (bounds) void tabAPI.setBounds(bounds);
}

/** Keeps the tabs where the area is. */
function followLayout(area: RefObject<Element | null>): () => void {
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const sync = () => syncBounds(area.current);
  const syncLater = () => {
    clearTimeout(timer);
    timer = setTimeout(sync, SETTLED_MS);
  };
  const syncSoon = () => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(sync);
    syncLater();
  };

  const observer = new ResizeObserver(sync);
  if (area.current) observer.observe(area.current);
  addEventListener('resize', syncSoon);
  addEventListener('scroll', syncSoon, true);
  const unsubscribe = desktopAPI.onFullScreenChanged(syncLater);
  return () => {
    observer.disconnect();
    removeEventListener('resize', syncSoon);
    removeEventListener('scroll', syncSoon, true);
    unsubscribe();
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
