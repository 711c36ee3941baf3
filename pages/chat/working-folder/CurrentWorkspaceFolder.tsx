import { openLocalFile } from '#pages/core/files/open-local-file.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FileFolderIcon } from '#pages/icons/file-icons.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { taskFolderName } from './folder-name.ts';
import styles from './WorkspaceFolder.module.css';

/** The working folder of the open chat; a click shows it in the system's file manager. */
export function CurrentWorkspaceFolder() {
  const hasOpenChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  const folder = useAppSelector(({ desktop }) => desktop.workspaceDir);
  if (!folder || !hasOpenChat) return null;
  return (
    <>
      <Hint text={folder} placement="top">
        <button type="button" className={styles.current} onClick={() => openLocalFile(folder)}>
          <FileFolderIcon />
          <span className={styles.name}>{taskFolderName(folder)}</span>
        </button>
      </Hint>
      <span className={styles.divider} />
    </>
  );
}
