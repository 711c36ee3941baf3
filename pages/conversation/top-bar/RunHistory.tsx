import { useState } from 'react';
import { useNavigate } from 'react-router';
import { ChatStatus, type FamilySession } from '#contract/records/chat.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { deleteRun } from '#pages/chat/tasks/delete-task.ts';
import { DeleteIcon, LinkIcon } from '#pages/icons/action-icons.tsx';
import { RunHistoryIcon } from '#pages/icons/app-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useDropdownContext } from '#pages/ui/menus/use-dropdown-context.ts';
import { useOneTimeTooltip } from '#pages/ui/hints/use-one-time-tooltip.ts';
import { shareChat } from '../sharing/share-chat.ts';
import { newestSessions, useShownSessions } from './shown-sessions.ts';
import styles from './SessionControl.module.css';

interface RunHistoryProps {
  readonly onSwitch: (session: FamilySession) => void;
}

/** The runs of a scheduled task. The first one says where the others are. */
export function RunHistory({ onSwitch }: RunHistoryProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { tooltipHasShowed } = useOneTimeTooltip({ key: 'firstCronJobChat', autoCloseDelay: 5000 });
  const hasTip = !isOpen && !tooltipHasShowed.firstCronJobChat;
  return (
    <Dropdown
      menu={[]}
      open={isOpen}
      onOpenChange={setIsOpen}
      overlayClassName={styles.history}
      customContent={<Runs onSwitch={onSwitch} />}
    >
      <Hint text={t('scheduled_run_history_des')} placement="bottom" open={hasTip || undefined}>
        <button type="button" className={styles.button} aria-label={t('scheduled_run_history_des')}>
          <RunHistoryIcon />
        </button>
      </Hint>
    </Dropdown>
  );
}

function Runs({ onSwitch }: RunHistoryProps) {
  const { taskId, openId, sessions } = useShownSessions();
  const { closeDropdown } = useDropdownContext();
  const navigate = useNavigate();

  const open = (run: FamilySession) => {
    closeDropdown();
    onSwitch(run);
  };
  const askToDelete = ({ chat_id: runId, chat_title: title }: FamilySession) => {
    closeDropdown();
    openDialog('confirm', {
      title: t('delete_run_history_title', title || t('new_session_default_title')),
      text: t('delete_run_history_des'),
      button: t('delete_run_history_delete'),
      act: () => deleteRun(runId, taskId ?? 0, navigate),
    });
  };
  return (
    <ul className={styles.runs}>
      {newestSessions(sessions).map((run) => (
        <li key={run.chat_id} className={styles.run}>
          <button
            type="button"
            className={styles.open}
            aria-current={run.chat_id === openId ? 'page' : undefined}
            onClick={() => open(run)}
          >
            {run.chat_title || t('new_session_default_title')}
          </button>
          {buildFlags.isWebBuild && (
            <IconButton tip={t('copy_share_link')} onClick={() => shareChat(run.chat_id)}>
              <LinkIcon size={16} />
            </IconButton>
          )}
          <IconButton
            tip={t('confirm_delete')}
            disabled={run.chat_status === ChatStatus.Generating || run.chat_id === taskId}
            onClick={() => askToDelete(run)}
          >
            <DeleteIcon size={16} />
          </IconButton>
        </li>
      ))}
    </ul>
  );
}
