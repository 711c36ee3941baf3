import { useEffect, useEffectEvent, useState } from 'react';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { readStoredJson, STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';

/** Shows, the first time that the user works in a team, where to switch back: in the account menu, which opens for it. */
export function useTeamGuide(openMenu: () => void) {
  const [isShown, setIsShown] = useState(false);
  const { isTeamUser } = useWorkspace();
  const isCovered = usePageCovered();
  const dispatch = useAppDispatch();

  const show = useEffectEvent(() => {
    localStorage.setItem(STORAGE_KEYS.joinTeamGuideShown, 'true');
    dispatch(globalActions.setMenuCollapsed(false));
    setIsShown(true);
    openMenu();
  });
  useEffect(() => {
    if (isTeamUser && !isCovered && readStoredJson(STORAGE_KEYS.joinTeamGuideShown) !== true) show();
  }, [isCovered, isTeamUser]);

  return { isShown, end: () => setIsShown(false) };
}
