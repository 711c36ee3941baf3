import { useEffect, useEffectEvent } from 'react';
import { appStore } from '#pages/core/store/app-store.ts';
import { hasOpenDialog } from '#pages/ui/dialogs/open-dialogs.ts';

/** Nobody is in the middle of a word. */
const QUIET_MS = 2000;
const LOOK_EVERY_MS = 250;

const opened = new Set<number>();

/** One that was asked for may still be loading. */
const isDialogWanted = () => hasOpenDialog() || Object.keys(appStore.getState().dialogs).length > 0;

/** Opens something by itself: once, in the page that the user looks at, when they don't type and no dialog is open. */
export function useQuietOpening(id: number | undefined, open: () => void): void {
  const openNow = useEffectEvent(open);
  useEffect(() => {
    if (id === undefined || opened.has(id)) return undefined;
    let typedAt = performance.now();
    const noteKey = () => {
      typedAt = performance.now();
    };
    const timer = setInterval(() => {
      if (!document.hasFocus() || isDialogWanted() || performance.now() - typedAt < QUIET_MS) return;
      clearInterval(timer);
      opened.add(id);
      openNow();
    }, LOOK_EVERY_MS);
    addEventListener('keydown', noteKey, true);
    return () => {
      clearInterval(timer);
      removeEventListener('keydown', noteKey, true);
    };
  }, [id]);
}
