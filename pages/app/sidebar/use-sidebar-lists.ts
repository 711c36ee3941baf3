import { useEffect, useState } from 'react';
import { loadAtStart } from '#pages/chat/events/load-at-start.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchPinnedExperts } from '#pages/core/store/slices/expert-slice.ts';

/**
 * The tasks wait no longer than this for what stands above them. On a busy machine that can come a second or two after
 * them, and would push them away from under the pointer.
 */
const LONGEST_WAIT_MS = 4000;
const RETRY_DELAY_MS = 2000;

/** Loads the pinned experts, and tells when the lists can be drawn: all at once, so that nothing moves the tasks. */
export function useSidebarLists(): boolean {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const hasTasks = useAppSelector(({ global, history }) => global.inited.sidebar || history.error.initChatList);
  const hasExperts = useAppSelector(({ global, expert }) => global.agentConfig && !expert.loading.pinnedList);
  const dispatch = useAppDispatch();
  const [isReady, setIsReady] = useState(false);

  useEffect(
    () => (isLogin ? loadAtStart(() => dispatch(fetchPinnedExperts()).unwrap(), RETRY_DELAY_MS) : undefined),
    [dispatch, isLogin],
  );

  useEffect(() => {
    if (isReady || !hasTasks) return undefined;
    const timer = setTimeout(() => setIsReady(true), hasExperts ? 0 : LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isReady, hasTasks, hasExperts]);
  return isReady;
}
