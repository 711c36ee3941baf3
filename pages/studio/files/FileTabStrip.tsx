import clsx from 'clsx';
import { useEffect, useRef, useSyncExternalStore } from 'react';
import { t } from '#pages/base/translate.ts';
import { getDrafted, subscribeDrafted } from '#pages/content/files/editing/file-drafts.ts';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { FileItemIcon } from '#pages/icons/file-icons.tsx';
import { moveByArrowKey } from '#pages/ui/tabs/move-by-arrow-key.ts';
import { scrollSideways } from '#pages/ui/scrolling/scroll-sideways.ts';
import styles from './FileTabStrip.module.css';

interface FileTabStripProps {
  readonly tabs: readonly WorkspaceFile[];
  readonly activeTabPath?: string;
  readonly onTabClick: (path: string) => void;
  readonly onTabClose: (path: string) => void;
}

/** The files that are open. A dot says that one has unsaved changes. */
export function FileTabStrip({ tabs, activeTabPath, onTabClick, onTabClose }: FileTabStripProps) {
  const strip = useRef<HTMLDivElement>(null);
  const drafted = useSyncExternalStore(subscribeDrafted, getDrafted);
  useEffect(() => {
    strip.current
      ?.querySelector('[aria-selected="true"]')
      ?.parentElement?.scrollIntoView({ inline: 'nearest', block: 'nearest', behavior: 'smooth' });
  }, [activeTabPath, tabs.length]);
  if (tabs.length === 0) return null;

  return (
    <div ref={strip} role="tablist" aria-label={t('file_open_tabs')} className={styles.strip} onWheel={scrollSideways}>
      {tabs.map(({ id, path, name }) => {
        const isActive = path === activeTabPath;
        const isUnsaved = drafted.has(id);
        const hasTwin = tabs.some((other) => other.name === name && other.path !== path);
        return (
          <div key={id} role="presentation" className={clsx(styles.tab, isActive && styles.active)}>
            <button
              type="button"
              role="tab"
              aria-selected={isActive}
              aria-keyshortcuts="Delete"
              tabIndex={isActive ? 0 : -1}
              title={path}
              data-path={path}
              className={styles.name}
              onClick={() => onTabClick(path)}
              onKeyDown={(event) => {
                if (event.key === 'Delete') onTabClose(path);
                else moveByArrowKey(event);
              }}
            >
              <FileItemIcon size={14} />
              <span>
                {name}
                {hasTwin && <small className={styles.folder}>{path.slice(0, -name.length - 1)}</small>}
              </span>
              {isUnsaved && (
                // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it is drawn by its style
                <span role="img" aria-label={t('code_editor_unsaved_changes')} className={styles.dot} />
              )}
            </button>
            <button
              type="button"
              tabIndex={-1}
              // A row of tabs holds nothing else; whoever cannot see it closes one with the Delete key.
              aria-hidden
              title={t('close_tab', name)}
              className={styles.close}
              onClick={() => onTabClose(path)}
            >
              <SmallCloseIcon />
            </button>
          </div>
        );
      })}
    </div>
  );
}
