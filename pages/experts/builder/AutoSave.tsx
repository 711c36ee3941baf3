import { useEffect } from 'react';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { selectHasUnsaved, selectIsBuilding } from './draft-state.ts';
import { saveDraft } from './save-draft.ts';

const PAUSE_MS = 500;

/** Saves the draft when the user pauses, but never into the agent's work. Draws nothing. */
export function AutoSave() {
  const edits = useAppSelector(({ expert }) => expert.draftEdits);
  const isLoaded = useAppSelector(({ expert }) => expert.draftExpert !== null);
  const hasUnsaved = useAppSelector(selectHasUnsaved);
  const isBuilding = useAppSelector(selectIsBuilding);
  // What failed without a network is tried again with the next one.
  const connectionReturns = useConnectionReturns();
  useEffect(() => {
    if (!isLoaded || !hasUnsaved || isBuilding) return undefined;
    const timer = setTimeout(() => void saveDraft(), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [edits, isLoaded, hasUnsaved, isBuilding, connectionReturns]);
  return null;
}
