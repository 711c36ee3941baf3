import { useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchWaterMarkSetting, globalActions } from '#pages/core/store/slices/global-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { Switch } from '#pages/ui/Switch.tsx';
import styles from './WatermarkSetting.module.css';

/** Lets downloaded pictures and videos come without the service's watermark. */
export function WatermarkSetting() {
  const isMarked = useAppSelector(({ global }) => global.mediaWatermarkEnabled);
  const dispatch = useAppDispatch();

  useEffect(() => void dispatch(fetchWaterMarkSetting()), [dispatch]);

  const change = async (isMarkedNow: boolean) => {
    try {
      const answer = await userServiceApi.updateWaterMarkSetting({ enable_water_mark: isMarkedNow });
      if (!isAccepted(answer)) {
        toast.error(answer.base_resp?.status_msg || t('settings_modal_general_media_watermark_failed'));
        return;
      }
      dispatch(globalActions.setMediaWatermarkEnabled(isMarkedNow));
      toast.success(t('settings_modal_general_media_watermark_success'));
    } catch (error) {
      // The API client has told the user.
      console.error('Failed to change the watermark setting:', error);
    }
  };

  return (
    <div className={styles.row}>
      <p>
        {t('settings_modal_general_media_watermark_desc')}{' '}
        <button type="button" className={styles.rules} onClick={() => openUrl(siteLinks().watermarkRules)}>
          {t('download_watermark_rules_link')}
        </button>
      </p>
      <Switch
        aria-label={t('website_watermark')}
        checked={!isMarked}
        onChange={(isRemoved) => void change(!isRemoved)}
      />
    </div>
  );
}
