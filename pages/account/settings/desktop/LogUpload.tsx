import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';

/** Sends the log to support. The user gets the number by which support finds it. */
export function LogUpload() {
  const userId = useAppSelector(({ user }) => user.realUserID);
  const [isUploading, setIsUploading] = useState(false);

  const upload = async () => {
    setIsUploading(true);
    try {
      const answer = await desktopAPI.uploadLog();
      if (!answer.success) throw new Error(answer.error);
      const content = `uid: ${userId}, uploadId: ${answer.uploadId}`;
      await copyText({ content, notice: t('log_upload_success') });
    } catch (error) {
      console.error('Failed to upload the log:', error);
      toast.error(t('log_upload_fail'));
    } finally {
      setIsUploading(false);
    }
  };

  return (
    <SettingRow title={t('desktop_btn_log_upload_title')} text={t('desktop_btn_log_upload_desc')}>
      <Button variant="black" loading={isUploading} onClick={() => void upload()}>
        {t('desktop_btn_log_upload')}
      </Button>
    </SettingRow>
  );
}
