import clsx from 'clsx';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { selectNewestResults } from '#pages/chat/results/newest-results.ts';
import { chatFolder } from '#pages/chat/working-folder/chat-folder.ts';
import { filesWithDrafts, getDrafted } from '#pages/content/files/editing/file-drafts.ts';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { BackChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import { CloseFileDialog } from './CloseFileDialog.tsx';
import { FileAction } from './FileAction.tsx';
import { FileTabStrip } from './FileTabStrip.tsx';
import styles from './StudioFilesTab.module.css';
import { findWorkspace, type TaskWorkspace } from './task-workspace.ts';
import { WorkspaceFileTree } from './tree/WorkspaceFileTree.tsx';
import { useFileTabs } from './use-file-tabs.ts';
import { useNarrowPanel } from './use-narrow-panel.ts';
import { WorkspaceFilePreview } from './WorkspaceFilePreview.tsx';

/** Where the agent works, or where its results have stayed: the files there, and those that the user has opened. */
export default function StudioFilesTab({ isVisible }: PanelTabProps) {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  return chatId && <TaskPlace key={chatId} {...{ chatId, isVisible }} />;
}

interface TaskPlaceProps extends PanelTabProps {
  readonly chatId: number;
}

function TaskPlace({ chatId, isVisible }: TaskPlaceProps) {
  const folder = useAppSelector(() => chatFolder(chatId));
  const results = useAppSelector(selectNewestResults)?.attachments;
  const found = useLoaded(() => findWorkspace(chatId, folder, results), [chatId, folder, results]);
  // Each result can change the place: what the user reads stays until that is known.
  const [workspace, setWorkspace] = useState(found.data);
  if (found.data && found.data !== workspace) setWorkspace(found.data);
  if (workspace) return <TaskFiles key={workspace.id} {...{ chatId, isVisible, workspace }} />;
  return found.state === 'failed' ? <LoadFailure onRetry={found.reload} /> : <LateLoader />;
}

interface TaskFilesProps extends TaskPlaceProps {
  readonly workspace: TaskWorkspace;
}

function TaskFiles({ chatId, workspace, isVisible }: TaskFilesProps) {
  const dispatch = useAppDispatch();
  const place = useRef<HTMLDivElement>(null);
  const isNarrowWindow = useNarrowWindow();
  const isNarrow = useNarrowPanel(place) || isNarrowWindow;
  const { tabs, active, activePath, open, openBeside, select, close } = useFileTabs();
  const [closing, setClosing] = useState<WorkspaceFile>();
  const [wanted, setWanted] = useState<WorkspaceFile>();
  const isAgentBusy = useAppSelector(
    ({ history }) => history.chatHistoryMap[chatId]?.chat_status === ChatStatus.Generating,
  );
  const line = useAppSelector(({ studio }) => (studio.codeHighlight?.chatId === chatId ? studio.codeHighlight : null));

  const openDrafted = useEffectEvent((ids: readonly string[]) =>
    openBeside(ids.map((id) => workspace.open(id.slice(workspace.id.length + 1)))),
  );
  useEffect(() => {
    filesWithDrafts(workspace.id)
      .then((ids) => ids.length > 0 && openDrafted(ids))
      .catch((error: unknown) => console.error('Failed to look for drafts:', error));
  }, [workspace]);

  const openLine = useEffectEvent(async (path: string) => {
    // The path comes from a page that others wrote.
    const isHere = path !== '' && (await workspace.holds(path));
    if (isHere) {
      const file = workspace.open(path);
      open(file);
      setWanted(file);
    }
    if (!isHere || !line?.lineNumber) dispatch(studioActions.clearCodeHighlight());
  });
  useEffect(() => {
    if (line && isVisible) void openLine(line.filePath);
  }, [line, isVisible]);

  const hasTabs = tabs.length > 0;
  useEffect(() => {
    if (hasTabs) dispatch(studioActions.setLayout({ studioContainerWidth: 100 }));
  }, [dispatch, hasTabs]);

  const askToClose = (path: string) => {
    const file = tabs.find((tab) => tab.path === path);
    if (file && getDrafted().has(file.id)) setClosing(file);
    else close(path);
  };

  return (
    <div ref={place} className={clsx(styles.files, isNarrow && (active ? styles.onlyFile : styles.onlyTree))}>
      <div className={styles.side}>
        <WorkspaceFileTree
          chatId={chatId}
          workspace={workspace}
          isVisible={isVisible}
          isAgentBusy={isAgentBusy}
          selectedFilePath={activePath}
          wanted={wanted}
          onFileSelect={(path) => open(workspace.open(path))}
        />
      </div>
      <div className={styles.main}>
        <div className={styles.bar}>
          {isNarrow && active && (
            <IconButton
              tip={isNarrowWindow ? t('close_tab', active.name) : t('go_back')}
              // In a small window the tabs have no other button that closes them.
              onClick={() => (isNarrowWindow ? askToClose(active.path) : select(''))}
            >
              <BackChevronIcon size={16} />
            </IconButton>
          )}
          <FileTabStrip tabs={tabs} activeTabPath={activePath} onTabClick={select} onTabClose={askToClose} />
          {isNarrow && active && <FileAction file={active} />}
        </div>
        {active ? (
          <WorkspaceFilePreview
            key={active.id}
            file={active}
            readOnly={isAgentBusy}
            line={line?.lineNumber && line.filePath === active.path ? line : undefined}
            onLineRevealed={() => dispatch(studioActions.clearCodeHighlight())}
          />
        ) : (
          <p className={styles.hint}>{t('studio_select_file_to_view')}</p>
        )}
      </div>
      <CloseFileDialog
        file={closing}
        onCancel={() => setClosing(undefined)}
        onClose={({ path }) => {
          setClosing(undefined);
          close(path);
        }}
        onConflict={({ path }) => {
          setClosing(undefined);
          select(path);
        }}
      />
    </div>
  );
}
