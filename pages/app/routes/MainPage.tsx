import { useEffect, useRef, useState } from 'react';
import type { TabState } from '#contract/bridge/tabs.ts';

const STRIP_HEIGHT = 40;

/** The tab strip; the shell lays the active tab over the area below it. */
export default function MainPage() {
  const [state, setState] = useState<TabState>({ tabs: [], activeTabId: null });
  const area = useRef<HTMLElement>(null);

  useEffect(() => tabAPI.onStateUpdated(setState), []);
  useEffect(() => {
    const element = area.current;
    if (!element) return;
    const bounds = () => {
      const { x, y, width, height } = element.getBoundingClientRect();
      return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
    };
    void tabAPI.init({ bounds: bounds() }).then(() => tabAPI.createTab());
    const observer = new ResizeObserver(() => void tabAPI.setBounds(bounds()));
    observer.observe(element);
    return () => observer.disconnect();
  }, []);

  return (
    <>
      <nav style={{ display: 'flex', gap: 4, height: STRIP_HEIGHT, alignItems: 'center' }}>
        {state.tabs.map((tab) => (
          <span key={tab.id}>
            <button
              type="button"
              aria-pressed={tab.id === state.activeTabId}
              onClick={() => void tabAPI.activateTab(tab.id)}
            >
              {tab.title || 'Orbisk Agent'}
            </button>
            <button type="button" aria-label="Close tab" onClick={() => void tabAPI.closeTab(tab.id)}>
              ×
            </button>
          </span>
        ))}
        <button type="button" aria-label="New tab" onClick={() => void tabAPI.createTab()}>
          +
        </button>
      </nav>
      <main ref={area} style={{ position: 'fixed', inset: `${STRIP_HEIGHT}px 0 0` }} />
    </>
  );
}
