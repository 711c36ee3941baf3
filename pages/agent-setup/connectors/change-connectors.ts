import type { Answer } from '#pages/core/api/agent-operation.ts';
import { done } from '#pages/core/api/done.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { pageChannel } from '#pages/core/page-channel.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { fetchAddedServers, fetchDataByActiveTab, McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';

const changes = pageChannel<void>('connector-changes');

/** Reads the open tab's list again, and the added connectors, which other screens show too. */
export async function readConnectors(options?: RequestOptions): Promise<void> {
  const isAddedOpen = appStore.getState().mcp.mcpActiveTab === McpTab.Added;
  await Promise.all([
    appStore.dispatch(fetchDataByActiveTab(options)),
    isAddedOpen || appStore.dispatch(fetchAddedServers(options)),
  ]);
}

/** Hears of changes in other tabs; answers how to stop listening. */
export function followConnectorChanges(): () => void {
  return changes.hear(() => {
    if (appStore.getState().user.isLogin) void readConnectors({ showToast: false });
  });
}

/**
 * Has the service change something, and shows afterwards what is there. Answers nothing if it was refused; the user has
 * then been told why, with `failure` where the service gives no reason.
 */
export async function changeConnectors<Payload>(
  send: () => Promise<Answer<Payload>>,
  failure: string,
): Promise<Answer<Payload> | undefined> {
  let isAnswered = true;
  const asked = send().catch((error: unknown) => {
    isAnswered = false;
    throw error;
  });
  const answer = await done(asked, ({ base_resp: refusal }) => {
    // The user may have another role in the team by now.
    void appStore.dispatch(fetchUserExtraInfo());
    return refusal?.status_msg || failure;
  });
  if (answer) changes.tell();
  if (isAnswered) await readConnectors();
  return answer;
}
