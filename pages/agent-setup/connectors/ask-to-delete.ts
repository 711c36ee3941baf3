import type { McpAddedServer } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { forgetGoogleToken } from '#pages/core/google-tokens.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { mcpActions } from '#pages/core/store/slices/mcp-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { changeConnectors } from './change-connectors.ts';

/** `loss` says what is gone afterwards; `act` tells whether it is. */
export function askToDelete(loss: string, act: () => Promise<boolean>): void {
  const text = `${t('delete_mcp_question')}\n${loss}`;
  openDialog('confirm', { title: t('delete_mcp_title'), text, button: t('confirm_delete'), act });
}

/** Removes a connector that the user has added, with all that they typed for it. */
export function removeServer({ server_id, base_info: info }: McpAddedServer, onRemoved?: () => void): void {
  const { server_name: serverName, exhibit_name: name = serverName } = info;
  askToDelete(t('delete_mcp_own', name), async () => {
    // Without its connector nobody would see the token any more, nor get rid of it.
    if (!(await forgetGoogleToken(info))) {
      toast.error(t('delete_mcp_failed'));
      return false;
    }
    const isGone = await changeConnectors(() => mcpApi.removeServer({ server_id }), t('delete_mcp_failed'));
    if (!isGone) return false;
    // What isn't there any more cannot be switched off.
    const isOn = appStore.getState().mcp.selectedMcps.includes(serverName);
    if (isOn) appStore.dispatch(mcpActions.handleSelectMcp(serverName));
    onRemoved?.();
    return true;
  });
}
