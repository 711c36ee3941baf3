import type { FamilySession } from '#contract/records/chat.ts';
import { formatRelativeTime } from '#pages/base/formatting/format-time.ts';
import { t } from '#pages/base/translate.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { RunHistoryIcon } from '#pages/icons/app-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { newestSessions, useShownSessions } from './shown-sessions.ts';
import styles from './SessionControl.module.css';

interface SessionHistoryProps {
  readonly onSwitch: (session: FamilySession) => void;
  readonly onCreate: () => void;
}

/** All sessions of a task: the open one, then the others from the newest on. */
export function SessionHistory({ onSwitch, onCreate }: SessionHistoryProps) {
  const { openId, sessions } = useShownSessions();
  const isOpen = ({ chat_id: id }: FamilySession) => id === openId;
  const ordered = [...sessions.filter(isOpen), ...newestSessions(sessions.filter((session) => !isOpen(session)))];

  const menu: DropdownMenuItem[] = [
    ...ordered.map((session) => ({
      key: String(session.chat_id),
      label: <SessionRow session={session} isOpen={isOpen(session)} />,
      onClick: () => onSwitch(session),
    })),
    { key: 'line', type: 'divider' },
    { key: 'create', label: t('create_branch_session'), icon: <AddIcon size={16} />, onClick: onCreate },
  ];
  return (
    <Dropdown menu={menu} iconSize={16} overlayClassName={styles.sessions}>
      <button type="button" className={styles.button} aria-label={t('session_history')} title={t('session_history')}>
        <RunHistoryIcon />
      </button>
    </Dropdown>
  );
}

function SessionRow({ session, isOpen }: { readonly session: FamilySession; readonly isOpen: boolean }) {
  const { chat_title: title, create_timestamp: time } = session;
  const mark = isOpen ? t('current_session_tag') : time && formatRelativeTime(time);
  return (
    <span className={styles.session}>
      <span className={styles.name}>{title || t('new_session_default_title')}</span>
      {mark && <span className={styles.mark}>{mark}</span>}
    </span>
  );
}
