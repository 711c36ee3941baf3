import { useCallback, useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { useReturnToPage } from '#pages/ui/loading/use-return-to-page.ts';
import {
  type BackendConfigChanges,
  changeBackendConfig,
  refreshChatBackendConfig,
  saveChatBackendConfig,
} from '../save-chat-backend-config.ts';

/** What the agent may use in the open chat, or in the one that the next message begins. */
export function useProjectSettings() {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const draft = useAppSelector(({ projectDraft }) => projectDraft.backendConfig);
  const ofChat = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.backend_config);

  const refresh = useCallback(() => {
    if (chatId && chatId > 0) void refreshChatBackendConfig(chatId);
  }, [chatId]);
  useEffect(refresh, [refresh]);
  useReturnToPage(refresh);

  /** Answers whether the changes are saved; if not, the user has been told why. */
  const save = async (changes: BackendConfigChanges): Promise<boolean> => {
    if (!chatId) {
      // While a database was being connected, variables may have been added.
      const { backendConfig } = appStore.getState().projectDraft;
      appStore.dispatch(projectDraftActions.updateProjectDraft(changeBackendConfig(backendConfig, changes)));
      return true;
    }
    // The first message is on its way: the service has no such chat yet.
    if (chatId < 0) toast.info(t('waiting_for_processing'));
    return chatId > 0 && saveChatBackendConfig(chatId, changes);
  };

  const { sensitive_param: variables = {}, supabase_config: project } = (chatId ? ofChat : draft) ?? {};
  return { variables, project, save };
}
