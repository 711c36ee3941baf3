import { ChatType } from '#contract/records/chat.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** An expert brings its own tools. */
export function mayChooseTools({ history, expert }: AppState): boolean {
  return history.chatType !== ChatType.Chat && expert.chatExpertIds.length === 0;
}

export function useHasProjectSettings(): boolean {
  const chatType = useAppSelector(({ history }) => history.chatType);
  const labHasProject = useAppSelector(({ global }) => global.agentConfig?.sub_agent_mode?.enable_project_setting);
  return chatType === ChatType.Agent || Boolean(labHasProject);
}

export const openProjectSettings = (): void => (hasToken() ? openDialog('projectSettings') : openLogin());
