import { type SetStateAction, useCallback, useEffect, useLayoutEffect, useSyncExternalStore } from 'react';
import { holdLock } from '#pages/core/hold-lock.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { draftOwner, entryKey } from './draft-entries.ts';
import { changeText, draftText, openDraft, openLeftDraft, keepDraft, subscribeDrafts } from './drafts.ts';

/** A draft as it stands in a box; what is changed in it is kept at once. */
export function useDraft(draft: string) {
  const text = useSyncExternalStore(subscribeDrafts, () => draftText(draft));
  const files = useAppSelector(({ upload }) => upload.files);
  const owner = useAppSelector(draftOwner);

  useLayoutEffect(() => openDraft(draft), [draft, owner]);
  useEffect(() => {
    void openLeftDraft(draft);
    return holdLock(entryKey(draft));
  }, [draft, owner]);
  // An upload may end after its draft was left.
  useEffect(() => {
    for (const name of new Set([draft, ...files.map((file) => file.draft ?? '')])) if (name) keepDraft(name);
  }, [draft, files]);

  const setText = useCallback((change: SetStateAction<string>) => changeText(draft, change), [draft]);
  return { text, setText };
}
