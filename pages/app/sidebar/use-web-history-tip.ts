import { useEffect, useState } from 'react';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';

const TIP_TIME_MS = 5000;

/**
 * True for some seconds at the first start: tells that the tasks of the web site are not in this list. Nothing until it
 * is known.
 */
export function useWebHistoryTip(): boolean | undefined {
  const [isOpen, setIsOpen] = useState<boolean>();
  const dispatch = useAppDispatch();

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isGone = false;
    const show = async () => {
      const { showWebChatHistoryTips } = await desktopAPI.getLocalStorageConfig();
      if (isGone) return;
      setIsOpen(Boolean(showWebChatHistoryTips));
      if (!showWebChatHistoryTips) return;
      dispatch(globalActions.setMenuCollapsed(false));
      timer = setTimeout(() => {
        setIsOpen(false);
        desktopAPI.setLocalStorageConfig({ showWebChatHistoryTips: false }).catch(logFailure);
      }, TIP_TIME_MS);
    };
    show().catch(logFailure);
    return () => {
      isGone = true;
      clearTimeout(timer);
    };
  }, [dispatch]);

  return isOpen;
}

const logFailure = (error: unknown) => console.error('Error setting web chat history tips:', error);
