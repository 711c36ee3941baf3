import { useEffect, useLayoutEffect } from 'react';
import { McpConnectionStatus } from '#contract/records/connector.ts';
import { usePageCovered } from '#pages/core/covered-page.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchAddedServers, fetchDataByActiveTab, mcpActions, McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { usePageVisibility } from '#pages/ui/use-page-visibility.ts';

const CHECK_AGAIN_MS = 3000;

type OpenDialog = Pick<DialogProps<'connectors'>, 'isOpen' | 'request'>;

/** The tabs of the connector dialog, and the open one, whose list is read whenever somebody looks at it. */
export function useConnectorTab({ isOpen, request }: OpenDialog) {
  const dispatch = useAppDispatch();
  const { currentWorkspace, isTeamUser } = useWorkspace();
  const workspaceId = currentWorkspace?.workspace_id;
  const active = useAppSelector(({ mcp }) => mcp.mcpActiveTab);
  const { pageVisible } = usePageVisibility();
  const isCovered = usePageCovered();
  const isSeen = isOpen && pageVisible && !isCovered;
  const isMissing = active === McpTab.TeamMarket && !isTeamUser;

  useLayoutEffect(() => {
    if (request.tab) dispatch(mcpActions.setMcpActiveTab(request.tab));
  }, [dispatch, request]);
  useLayoutEffect(() => {
    // A user without a team shares nothing.
    if (isMissing) dispatch(mcpActions.setMcpActiveTab(McpTab.Market));
  }, [dispatch, isMissing]);

  useEffect(() => {
    // The tokens for Google, and the role in the team.
    if (isSeen) void dispatch(fetchUserExtraInfo());
  }, [dispatch, isSeen]);
  useEffect(() => {
    if (isSeen) void dispatch(fetchDataByActiveTab());
  }, [dispatch, isSeen, request, active, workspaceId]);
  useChecksInView(isSeen && active === McpTab.Added);

  const tabs = isTeamUser ? [McpTab.Market, McpTab.TeamMarket, McpTab.Added] : [McpTab.Market, McpTab.Added];
  return { tabs, active: isMissing ? McpTab.Market : active };
}

/** While the service checks a connector that is in view, it is asked again and again how that went. */
function useChecksInView(isSeen: boolean): void {
  const dispatch = useAppDispatch();
  const isLoading = useAppSelector(({ mcp }) => mcp.loading.mcpAdded);
  const isChecking = useAppSelector(({ mcp }) =>
    mcp.mcpAddedServers.some(({ status }) => status === McpConnectionStatus.Verifying),
  );
  useEffect(() => {
    if (!isSeen || !isChecking || isLoading) return undefined;
    const timer = setTimeout(() => void dispatch(fetchAddedServers({ showToast: false })), CHECK_AGAIN_MS);
    return () => clearTimeout(timer);
  }, [dispatch, isSeen, isChecking, isLoading]);
}
