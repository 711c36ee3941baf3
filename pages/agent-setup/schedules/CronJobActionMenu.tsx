import { useRef } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { t } from '#pages/base/translate.ts';
import { askToDeleteTask } from '#pages/chat/tasks/ask-to-delete.ts';
import { useOpenTask } from '#pages/chat/tasks/open-task.ts';
import { done, received } from '#pages/core/api/done.ts';
import { scheduleApi } from '#pages/core/api/schedules.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { DeleteIcon, EditIcon, GreyMoreIcon } from '#pages/icons/action-icons.tsx';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import {
  UtilityChatBubbleIcon,
  UtilityPauseCircleIcon,
  UtilityPlayCircleIcon,
  UtilityPlayIcon,
} from '#pages/icons/utility-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SCHEDULES_PATH, useOpenSchedules } from './use-open-schedules.ts';

interface CronJobActionMenuProps {
  readonly job: CronJob;
  /** Opens the run that has just been started. */
  readonly onCronJobTaskClick: (runId: number) => void;
  readonly onUpdateJob: (jobId: number, changes: Partial<CronJob>) => void;
  readonly onRemoveJob: (jobId: number) => void;
}

/** What can be done with a scheduled task. */
export function CronJobActionMenu({ job, onCronJobTaskClick, onUpdateJob, onRemoveJob }: CronJobActionMenuProps) {
  const { job_id } = job;
  const navigate = useNavigate();
  const openTask = useOpenTask();
  const openSchedules = useOpenSchedules();
  const isOnPage = useLocation().pathname.includes(SCHEDULES_PATH);
  const alone = useAlone();
  const isPaused = job.status === CronJobStatus.Paused;

  const runNow = async () => {
    const runId = await alone(() => received(scheduleApi.executeNow({ job_id }), 'execution_id', 'unexpected_error'));
    if (runId) onCronJobTaskClick(runId);
  };
  const setStatus = async (status: CronJobStatus) => {
    const isChanged = await alone(() => done(scheduleApi.updateJob({ job_id, status }), 'unexpected_error'));
    if (isChanged) onUpdateJob(job_id, { status });
  };

  const menu: DropdownMenuItem[] = [
    {
      label: t('scheduled_manage_task_button_run'),
      icon: <UtilityPlayCircleIcon />,
      onClick: () => void runNow(),
    },
    isPaused
      ? {
          label: t('scheduled_manage_task_button_resume'),
          icon: <UtilityPlayIcon />,
          onClick: () => void setStatus(CronJobStatus.Active),
        }
      : {
          label: t('scheduled_manage_task_button_pause'),
          icon: <UtilityPauseCircleIcon />,
          onClick: () => void setStatus(CronJobStatus.Paused),
        },
    {
      label: t('scheduled_manage_task_button_edit'),
      icon: <EditIcon />,
      onClick: () => openDialog('scheduleEdit', { job, onSuccess: (changes) => onUpdateJob(job_id, changes) }),
    },
    {
      type: 'warning',
      label: t('scheduled_manage_task_button_delete'),
      icon: <DeleteIcon />,
      onClick: () =>
        askToDeleteTask({
          task: { chat_id: job_id, is_cron_chat: true },
          title: job.job_title,
          navigate,
          onDeleted: () => onRemoveJob(job_id),
        }),
    },
    { type: 'divider' },
    isOnPage
      ? {
          label: t('scheduled_manage_task_button_chat'),
          icon: <UtilityChatBubbleIcon />,
          onClick: () => void openTask({ chat_id: job_id, is_cron_chat: true }),
        }
      : { label: t('scheduled_manage_title'), icon: <ScheduleIcon />, onClick: () => void openSchedules() },
  ];
  return (
    <Dropdown menu={menu} placement="bottomLeft" iconSize={20}>
      <IconButton tip={t('more_actions')}>
        <GreyMoreIcon />
      </IconButton>
    </Dropdown>
  );
}

/** One request at a time: a click finds the one before at work, and does nothing. */
function useAlone() {
  const isBusy = useRef(false);
  return async <Result,>(ask: () => Promise<Result>): Promise<Result | undefined> => {
    if (isBusy.current) return undefined;
    isBusy.current = true;
    return ask().finally(() => {
      isBusy.current = false;
    });
  };
}
