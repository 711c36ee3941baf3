import { StorageType, type FamilySession } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useNewSession } from '#pages/chat/tasks/new-session.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useShownSessions } from './shown-sessions.ts';
import { RunHistory } from './RunHistory.tsx';
import { SessionHistory } from './SessionHistory.tsx';
import styles from './SessionControl.module.css';

/** Creates a session, and lists those that there are, also without a tab. */
export function SessionControl({ onSwitch }: { readonly onSwitch: (session: FamilySession) => void }) {
  const { openId, sessions, isScheduled } = useShownSessions();
  const storageType = useAppSelector(({ history }) => history.chatHistoryMap[openId ?? 0]?.storage_type);
  const { createSession, isCreating } = useNewSession();
  const create = () => void createSession();
  const History = isScheduled ? RunHistory : SessionHistory;
  return (
    <div className={styles.control}>
      {storageType === StorageType.Nas && !isScheduled && (
        <IconButton
          tip={t('create_branch_session')}
          placement="bottom"
          className={styles.button}
          disabled={isCreating}
          onClick={create}
        >
          <AddIcon size={16} />
        </IconButton>
      )}
      {sessions.length > 1 && <History onSwitch={onSwitch} onCreate={create} />}
    </div>
  );
}
