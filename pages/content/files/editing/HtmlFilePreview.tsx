import clsx from 'clsx';
import { useState, useSyncExternalStore } from 'react';
import { t } from '#pages/base/translate.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import { ServedPage } from '../../stored-pages/ServedPage.tsx';
import { StoredPage } from '../../stored-pages/StoredPage.tsx';
import styles from './HtmlFilePreview.module.css';
import { WorkspaceFileEditor, type WorkspaceFileEditorProps } from './WorkspaceFileEditor.tsx';

type View = 'preview' | 'code';

/** A web page of the task, with what the user has typed, and its code. */
export function HtmlFilePreview(props: WorkspaceFileEditorProps) {
  const { editing, line } = props;
  const { chatId, name, path, local } = editing.file;
  const [view, setView] = useState<View>(line ? 'code' : 'preview');
  if (line && view === 'preview') setView('code');
  useSyncExternalStore(editing.subscribe, editing.getState);
  // The page stands still while its code is being written.
  const [page, setPage] = useState(() => editing.getText());
  const text = view === 'preview' ? editing.getText() : page;
  if (text !== page) setPage(text);

  return (
    <div className={styles.file}>
      <Segmented<View>
        shape="round"
        aria-label={t('file_view')}
        className={styles.views}
        value={view}
        options={[
          { value: 'preview', label: t('file_preview_tab_preview') },
          { value: 'code', label: t('file_preview_tab_code') },
        ]}
        onChange={setView}
      />
      <div className={clsx(styles.pane, view !== 'preview' && styles.hidden)}>
        {text && local ? (
          <ServedPage title={name} text={text} place={local} className={styles.page} />
        ) : text ? (
          <StoredPage
            title={name}
            text={text}
            address={storedFileUrl(chatId, path, { isAbsolute: true })}
            className={styles.page}
          />
        ) : (
          <p className={styles.empty}>{t('file_empty')}</p>
        )}
      </div>
      <div className={clsx(styles.pane, view !== 'code' && styles.hidden)}>
        <WorkspaceFileEditor {...props} />
      </div>
    </div>
  );
}
