import { useEffect } from 'react';
import { MessageType } from '#contract/records/message.ts';
import { isShownResult, isShownStep } from '#pages/chat/results/studio-message.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { useFilesMode } from './files/use-files-mode.ts';
import { writesHtmlPage } from './html-viewer/writes-html-page.ts';

/** Opens the panel when there is something to see. The panel itself is loaded then. */
export function usePanelOpenings(): void {
  useFilesMode();
  const dispatch = useAppDispatch();
  const hasFirstStep = useAppSelector(hasWorkToShow);
  const hasNewPage = useAppSelector(showsNewPage);
  useEffect(() => {
    if (hasNewPage) dispatch(studioActions.setHtmlViewerOpen());
  }, [dispatch, hasNewPage]);
  useEffect(() => {
    if (hasFirstStep) dispatch(studioActions.openByItself());
  }, [dispatch, hasFirstStep]);
}

const hasWorkToShow = ({ studio, history }: AppState): boolean =>
  studio.mayOpenItself && history.chatMessageHistory.some((message) => isShownStep(message) || isShownResult(message));

/** Pages of earlier answers are opened by their cards. */
function showsNewPage({ studio, history }: AppState): boolean {
  if (!studio.htmlViewer.autoplay) return false;
  const found = history.chatMessageHistory.findLast(
    (message) => message.msg_type === MessageType.User || writesHtmlPage(message),
  );
  return found !== undefined && found.msg_type !== MessageType.User;
}
