import { useEffect } from 'react';
import { isShownStep } from '#pages/chat/results/studio-message.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';

/** Opens the panel with the first step of a chat that has something to show. The panel itself is loaded then. */
export function usePanelOpenings(): void {
  const dispatch = useAppDispatch();
  const hasFirstStep = useAppSelector(
    ({ studio, history }) => studio.mayOpenItself && history.chatMessageHistory.findLast(isShownStep) !== undefined,
  );
  useEffect(() => {
    if (hasFirstStep) dispatch(studioActions.openByItself());
  }, [dispatch, hasFirstStep]);
}
