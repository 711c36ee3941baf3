import clsx from 'clsx';
import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FileFolderIcon } from '#pages/icons/file-icons.tsx';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { folderName } from './folder-name.ts';
import { useFolderChoice } from './use-folder-choice.ts';
import { WorkspaceTrustModal } from './WorkspaceTrustModal.tsx';
import styles from './WorkspaceFolder.module.css';

const SHOWN_RECENT_FOLDERS = 3;

/** Chooses the folder in which the next new chat works. */
export function WorkspaceFolderSelect() {
  const hasOpenChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  const choice = useFolderChoice();
  const { folder, defaultFolder, folderAwaitingTrust } = choice;
  const [isOpen, setIsOpen] = useState(false);
  if (hasOpenChat || choice.isLoading) return null;

  const folderItem = (path: string): DropdownMenuItem => ({
    key: path,
    label: (
      <Hint text={path} placement="right">
        <span className={styles.itemName}>{folderName(path)}</span>
      </Hint>
    ),
    active: path === folder,
    onClick: () => void choice.choose(path),
  });
  const recent = choice.recent.filter((path) => path !== defaultFolder).slice(0, SHOWN_RECENT_FOLDERS);
  const menu: DropdownMenuItem[] = [
    ...(defaultFolder
      ? [{ key: 'default', type: 'group' as const, label: t('folder_default_title') }, folderItem(defaultFolder)]
      : []),
    ...(recent.length > 0
      ? [
          { key: 'recent', type: 'group' as const, label: t('folder_recently_title') },
          ...recent.map(folderItem),
          { key: 'line', type: 'divider' as const },
        ]
      : []),
    { key: 'pick', label: t('folder_select_action'), onClick: () => void choice.pick() },
  ];
  const hasMenu = menu.length > 1;

  const button = (
    <Hint text={folder} placement="top">
      <button type="button" className={styles.select} onClick={hasMenu ? undefined : () => void choice.pick()}>
        <FileFolderIcon />
        <span className={styles.name}>{folderName(folder) || t('folder_select_action')}</span>
        {hasMenu && <ChevronIcon className={clsx(styles.chevron, isOpen && styles.open)} />}
      </button>
    </Hint>
  );
  return (
    <>
      {hasMenu ? (
        <Dropdown
          menu={menu}
          placement="bottomLeft"
          open={isOpen}
          onOpenChange={setIsOpen}
          desktopClassName={styles.trigger}
          overlayClassName={styles.menu}
        >
          {button}
        </Dropdown>
      ) : (
        button
      )}
      <WorkspaceTrustModal
        open={folderAwaitingTrust !== ''}
        workspacePath={folderAwaitingTrust}
        onCancel={choice.refuse}
        onTrust={choice.trust}
      />
    </>
  );
}
