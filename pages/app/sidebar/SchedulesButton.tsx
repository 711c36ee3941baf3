import { useLocation } from 'react-router';
import { SCHEDULES_PATH, useOpenSchedules } from '#pages/agent-setup/schedules/use-open-schedules.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import { closeMenu } from './close-menu.ts';
import { SidebarEntry } from './SidebarEntry.tsx';

export function SchedulesButton({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const isOpen = useLocation().pathname.startsWith(SCHEDULES_PATH);
  const openSchedules = useOpenSchedules();
  const dispatch = useAppDispatch();
  const open = async () => {
    await openSchedules();
    dispatch(closeMenu());
  };
  return (
    <SidebarEntry
      label={t('scheduled_manage_title')}
      icon={<ScheduleIcon />}
      isCollapsed={isCollapsed}
      isActive={isOpen}
      onClick={() => void open()}
    />
  );
}
