import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { chatFolder, isNamedHere, livesWithService } from './chat-folder.ts';

interface PlaceOfFiles {
  /** On this machine. */
  readonly folder?: string;
  readonly livesWithService: boolean;
}

/** Where the files are that a chat names. A folder on another computer counts as none: the service has copies. */
export function usePlaceOfFiles(chatId: number | null): PlaceOfFiles {
  const folder = useAppSelector(() => (chatId ? chatFolder(chatId) : undefined));
  const hasNoFolder = useAppSelector(() => Boolean(chatId) && livesWithService(chatId!));
  const { data: isElsewhere = false } = useLoaded(async () => {
    // A folder that this page has just named may not be there yet.
    if (!folder || !chatId || isNamedHere(chatId)) return false;
    const { exists } = await fileToolAPI.resolvePaths({ paths: [folder] });
    return exists?.[0] === false;
  }, [chatId, folder]);
  return isElsewhere ? { livesWithService: true } : { folder, livesWithService: hasNoFolder };
}
