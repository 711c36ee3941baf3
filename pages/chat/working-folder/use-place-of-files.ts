import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { chatFolder, isFolderElsewhere, livesWithService } from './chat-folder.ts';

interface PlaceOfFiles {
  /** On this machine. */
  readonly folder?: string;
  readonly livesWithService: boolean;
}

/** Where the files are that a chat names. A folder on another computer counts as none: the service has copies. */
export function usePlaceOfFiles(chatId: number | null): PlaceOfFiles {
  const folder = useAppSelector(() => (chatId ? chatFolder(chatId) : undefined));
  const hasNoFolder = useAppSelector(() => Boolean(chatId) && livesWithService(chatId!));
  const { data: isElsewhere = false } = useLoaded(
    async () => (chatId && folder ? isFolderElsewhere(chatId, folder) : false),
    [chatId, folder],
  );
  return isElsewhere ? { livesWithService: true } : { folder, livesWithService: hasNoFolder };
}
