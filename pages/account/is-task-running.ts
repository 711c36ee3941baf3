import { ChatStatus } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';

/** In whichever tab it runs. */
export const isTaskRunning = (): boolean =>
  Object.values(appStore.getState().history.chatHistoryMap).some(
    ({ chat_status: status }) => status === ChatStatus.Generating,
  );
