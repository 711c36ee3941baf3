import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import styles from './SchedulesSettingsTab.module.css';

/** The way to the page of all scheduled tasks. */
export default function SchedulesSettingsTab({ onClose }: { readonly onClose: () => void }) {
  const navigate = useNavigate();
  const manage = () => {
    onClose();
    void openPage('/schedule', navigate);
  };
  return (
    <ul className={styles.settings}>
      <SettingRow title={t('account_setting_schedules_task')} text={t('account_setting_schedules_task_des')}>
        <Button type="button" variant="gray" onClick={manage}>
          {t('account_setting_schedules_task_manage')}
        </Button>
      </SettingRow>
    </ul>
  );
}
