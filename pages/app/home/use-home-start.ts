import { useEffect } from 'react';
import { AgentRole } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { loadAtStart } from '#pages/chat/events/load-at-start.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { initMainAgentModels } from '#pages/core/store/slices/models-slice.ts';

/** Names the tab, and fetches what a new task needs to know. */
export function useHomeStart(): void {
  const isLogin = useAppSelector(({ user }) => user.isLogin);

  useEffect(() => {
    document.title = t('desktop_tab_home');
  }, []);

  useEffect(() => {
    if (!isLogin) return undefined;
    void askWhetherBusy();
    const modelLists = Object.values(appStore.getState().models.modelsMap[AgentRole.MainAgent]);
    if (modelLists.some((list) => list.length > 0)) return undefined;
    return loadAtStart(() => appStore.dispatch(initMainAgentModels()).unwrap());
  }, [isLogin]);
}

async function askWhetherBusy(): Promise<void> {
  const answer = await userServiceApi.getCommonConfig({ filter: 'is_kvd_agent_busy' }).catch(() => undefined);
  const isBusy = answer?.is_kvd_agent_busy;
  if (isBusy !== undefined) appStore.dispatch(globalActions.setIsAgentBusy(isBusy));
}
