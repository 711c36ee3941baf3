import { ChatStatus, StorageStatus } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { StatusCard } from './StatusCard.tsx';

/** Says that the storage of the task is nearly or quite full; then the composer is closed. */
export function WorkspaceLimitCard({ chatId, language }: { readonly chatId: number; readonly language: string }) {
  const storage = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.storage_status);
  if (storage === StorageStatus.Critical) {
    return <StatusCard status={ChatStatus.WaitInput} text={tIn(language, 'workspace_limit_warning')} hiddenBtn />;
  }
  if (storage === StorageStatus.Full) {
    return <StatusCard status={ChatStatus.Error} text={tIn(language, 'workspace_limit_block')} hiddenBtn />;
  }
  return null;
}
