import { type Answer, isAccepted } from '#pages/core/api/agent-operation.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { fetchAddedServers, fetchDataByActiveTab, McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';

let channel: BroadcastChannel | undefined;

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
  channel = new BroadcastChannel('connector-changes');
  channel.addEventListener('message', () => {
    if (appStore.getState().user.isLogin) void readConnectors({ showToast: false });
  });
  return () => {
    channel?.close();
    channel = undefined;
  };
}

/**
 * Has the service change something, and shows afterwards what is there. Answers nothing if it was refused; the user has
 * then been told why, with `failure` where the service gives no reason.
 */
export async function changeConnectors<Payload>(
  send: () => Promise<Answer<Payload>>,
  failure: string,
): Promise<Answer<Payload> | undefined> {
  let answer: Answer<Payload>;
  try {
    answer = await send();
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to change a connector:', (error as Error).message);
    return undefined;
  }
  const isDone = isAccepted(answer);
  // Through the channel that listens: any other would make this tab hear of its own change.
  if (isDone) channel?.postMessage('');
  else {
    toast.error(answer.base_resp?.status_msg || failure);
    // The user may have another role in the team by now.
    void appStore.dispatch(fetchUserExtraInfo());
  }
  await readConnectors();
  return isDone ? answer : undefined;
}
