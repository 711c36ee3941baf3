import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { followWorkspaceSwitches } from '#pages/account/workspace/switch-workspace.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { fetchMoreChatHistoryList } from '#pages/chat/history/chat-list.ts';
import { mayLeavePage } from '#pages/chat/tasks/leave-guard.ts';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { selectCurrentWorkspace } from '#pages/core/store/current-workspace.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { leaveTask, leaveWorkspace } from '#pages/core/store/shared-actions.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { usePageVisibility } from '#pages/ui/use-page-visibility.ts';

/**
 * Leads the page into another workspace when the user changes to it, here or in another tab. A page that nobody looks at
 * follows when it is looked at again. Answers the workspace that the page works in.
 */
export function useWorkspaceSwitch(): number | undefined {
  const dispatch = useAppDispatch();
  const navigate = useNavigate();
  const { pathname } = useLocation();
  const workspaceId = useFollowedWorkspace();
  const formerId = useRef<number>(undefined);

  useEffect(followWorkspaceSwitches, []);

  const goHome = useEffectEvent(async () => {
    // The quick-input window has no home page.
    if (pathname === '/' || pathname === '/mini-chat') return;
    if (await mayLeavePage()) await navigate('/', { replace: true });
  });

  useEffect(() => {
    const isSwitch = formerId.current !== undefined && formerId.current !== workspaceId;
    formerId.current = workspaceId;
    if (!isSwitch) return;
    dispatch(leaveTask());
    dispatch(leaveWorkspace());
    dispatch(historyActions.emptyChatHistory());
    dispatch(subAgentActions.reset());
    void dispatch(fetchUserExtraInfo());
    void dispatch(fetchMoreChatHistoryList({ refetch: true }));
    void goHome();
  }, [dispatch, workspaceId]);

  return workspaceId;
}

function useFollowedWorkspace(): number | undefined {
  const currentId = useAppSelector((state) => selectCurrentWorkspace(state)?.workspace_id);
  const { pageVisible } = usePageVisibility();
  const isCovered = usePageCovered();
  const [followedId, setFollowedId] = useState(currentId);
  const isSeen = pageVisible && !isCovered;
  if (isSeen && currentId !== undefined && currentId !== followedId) setFollowedId(currentId);
  return followedId;
}
