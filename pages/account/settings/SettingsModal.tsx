import { useRef, useState } from 'react';
import { buildFlags } from '#pages/base/build-flags.ts';
import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { FallbackAvatarIcon } from '#pages/icons/account-icons.tsx';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { TwoColumnSettingsModal } from '#pages/ui/dialogs/TwoColumnSettingsModal.tsx';
import { webOnly } from '#pages/ui/web-only.tsx';
import { AccountSettingsTab } from './AccountSettingsTab.tsx';
import { DesktopSettingsTab } from './desktop/DesktopSettingsTab.tsx';
import { GeneralSettingsTab } from './GeneralSettingsTab.tsx';
import { SettingsSection } from './settings-section.ts';

const SchedulesSettingsTab = webOnly(() => import('./SchedulesSettingsTab.tsx'));

export default function SettingsModal({ isOpen, request, close }: DialogProps<'settings'>) {
  const [shown, setShown] = useState<{ readonly request: typeof request; readonly section: string }>();
  // Each opening begins with the section that it asks for.
  const section = shown?.request === request ? shown.section : request.type;

  const account = useRef<FormHandle>(null);
  const leave = (go: () => void) => leaveForm(account.current?.hasUnsavedChanges() ?? false, go);

  const { isWebBuild } = buildFlags;
  const general = [
    {
      key: SettingsSection.General,
      label: t('settings_modal_general_title'),
      icon: <SettingsIcon />,
      content: <GeneralSettingsTab />,
    },
    {
      key: SettingsSection.Account,
      label: t('settings_modal_account_title'),
      icon: <FallbackAvatarIcon width="20" height="20" />,
      content: <AccountSettingsTab ref={account} onClose={close} />,
    },
  ];
  const schedules = {
    key: SettingsSection.Schedule,
    label: t('account_setting_schedules'),
    icon: <ScheduleIcon />,
    content: <SchedulesSettingsTab onClose={close} />,
  };
  const desktop = [
    {
      key: SettingsSection.Desktop,
      label: t('settings_modal_general_title'),
      icon: <SettingsIcon />,
      content: <DesktopSettingsTab />,
    },
  ];
  return (
    <TwoColumnSettingsModal
      open={isOpen}
      title={t('sidebar_settings_title')}
      width={940}
      height={600}
      sidebarWidth={220}
      closeOnEscape
      // A click beside the dialog would take along what was typed there.
      maskClosable={section !== SettingsSection.Account}
      onCancel={() => leave(close)}
      menuItems={isWebBuild ? [...general, schedules] : general}
      additionalTitle={isWebBuild ? undefined : t('desktop_sidebar_settings_header')}
      additionalMenuItems={isWebBuild ? undefined : desktop}
      defaultActiveKey={section}
      leaveTab={leave}
      onMenuChange={(key) => setShown({ request, section: key })}
    />
  );
}
