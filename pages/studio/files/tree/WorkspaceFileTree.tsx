import { useMemo, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useWorkspacePackageDownload } from '#pages/chat/results/use-workspace-package-download.ts';
import { openLocalFile, showInFolder } from '#pages/core/files/open-local-file.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { FileFolderIcon } from '#pages/icons/file-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Download } from '../../results/TaskFolderTree.tsx';
import type { TaskWorkspace } from '../task-workspace.ts';
import { type FileEntry, rowsOf } from './file-tree.ts';
import { FileTreeRows } from './FileTreeRows.tsx';
import { useFileSearch } from './use-file-search.ts';
import { useFileTree } from './use-file-tree.ts';
import styles from './WorkspaceFileTree.module.css';

interface WorkspaceFileTreeProps {
  readonly chatId: number;
  readonly workspace: TaskWorkspace;
  readonly isVisible: boolean;
  /** Until the agent is done, nothing can be downloaded. */
  readonly isAgentBusy: boolean;
  readonly selectedFilePath?: string;
  /** Something else on the page has led to this file: its folders open. */
  readonly wanted?: { readonly path: string };
  readonly onFileSelect: (path: string) => void;
}

/** The files of a task, folder by folder, and a search through them. */
export function WorkspaceFileTree(props: WorkspaceFileTreeProps) {
  const { chatId, workspace, isVisible, isAgentBusy, selectedFilePath, wanted, onFileSelect } = props;
  const [typed, setTyped] = useState('');
  const text = typed.trim();
  const tree = useFileTree({ workspace, isVisible, isAgentBusy, wanted });
  const { found, quiet, hasFailed } = useFileSearch(workspace, text);
  /** Those that the user has opened or closed among the results. */
  const [turned, setTurned] = useState<ReadonlySet<string>>(new Set());
  const downloads = useWorkspacePackageDownload(chatId);
  const searchBox = useRef<HTMLInputElement>(null);

  const rows = useMemo(() => {
    if (text) return found ? rowsOf(found, (path) => quiet?.has(path) === turned.has(path)) : [];
    return rowsOf(tree.contents, (path) => tree.open.has(path));
  }, [text, found, quiet, turned, tree.contents, tree.open]);

  const toggle = (path: string) => {
    if (text)
      setTurned((last) =>
        last.has(path) ? new Set([...last].filter((other) => other !== path)) : new Set(last).add(path),
      );
    else tree.toggle(path);
  };
  const isOpen = (path: string) => (text ? quiet?.has(path) === turned.has(path) : tree.open.has(path));
  const act = ({ path, name, isFolder }: FileEntry) => {
    const place = `${workspace.folder}/${path}`;
    if (!workspace.folder) void downloads.startDownload([path], isFolder ? `${name}.zip` : name, isFolder);
    else if (isFolder) openLocalFile(place);
    else showInFolder(place);
  };

  return (
    <section aria-label={t('file_tree_files')} className={styles.tree}>
      <header className={styles.header}>
        <h3 className={styles.title}>{t(text ? 'file_tree_search_results' : 'file_tree_files')}</h3>
        {!text && workspace.folder && (
          <IconButton tip={t('file_open_folder')} onClick={() => openLocalFile(workspace.folder!)}>
            <FileFolderIcon />
          </IconButton>
        )}
        {!text && !workspace.folder && !isAgentBusy && rows.length > 0 && (
          <Download
            isRunning={downloads.isDownloadingAll()}
            name={downloads.getAllFilesDownloadState()?.error ?? t('download_all_files')}
            onStart={() => void downloads.downloadAllFiles()}
          />
        )}
      </header>
      <div className={styles.search}>
        <input
          ref={searchBox}
          type="text"
          aria-label={t('file_tree_search_placeholder')}
          placeholder={t('file_tree_search_placeholder')}
          value={typed}
          onChange={({ target }) => {
            setTyped(target.value);
            setTurned(new Set());
          }}
        />
        {typed && (
          <button
            type="button"
            aria-label={t('file_tree_clear')}
            className={styles.clear}
            onClick={() => {
              setTyped('');
              searchBox.current?.focus();
            }}
          >
            <SmallCloseIcon />
          </button>
        )}
      </div>
      {rows.length > 0 ? (
        <FileTreeRows
          rows={rows}
          selected={selectedFilePath}
          // Results are read from the top, and the user may have gone on to another file.
          wanted={!text && wanted?.path === selectedFilePath ? wanted : undefined}
          isOpen={isOpen}
          isLoading={(path) => tree.loading.has(path)}
          isFailed={(path) => tree.failed.has(path)}
          onToggle={toggle}
          onSelect={onFileSelect}
          action={
            workspace.folder || !isAgentBusy
              ? {
                  isLocal: Boolean(workspace.folder),
                  act,
                  isRunning: downloads.isDownloading,
                  failureOf: (path) => downloads.getDownloadState(path)?.error,
                }
              : undefined
          }
        />
      ) : (
        <output className={styles.note}>{t(noteFor())}</output>
      )}
    </section>
  );

  function noteFor() {
    if (text && hasFailed) return 'search_failed';
    if (text) return found ? 'file_tree_no_files_match_search' : 'file_tree_searching_files';
    if (tree.loading.has('') || !tree.contents.has('')) return 'file_tree_loading_files';
    if (workspace.isElsewhere) return 'file_tree_elsewhere';
    return tree.failed.has('') ? 'file_tree_unreadable' : 'file_tree_no_files_found';
  }
}
