import { useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchWaterMarkSetting } from '#pages/core/store/slices/global-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import { saveWatermark } from './save-watermark.ts';
import { WatermarkRules } from './WatermarkRules.tsx';
import styles from './WatermarkSetting.module.css';

/** Lets downloaded pictures and videos come without the service's watermark. */
export function WatermarkSetting() {
  const isMarked = useAppSelector(({ global }) => global.mediaWatermarkEnabled);
  const dispatch = useAppDispatch();

  useEffect(() => void dispatch(fetchWaterMarkSetting()), [dispatch]);

  const change = async (isMarkedNow: boolean) => {
    if (await saveWatermark(isMarkedNow)) toast.success(t('settings_modal_general_media_watermark_success'));
  };

  return (
    <div className={styles.row}>
      <p>
        {t('settings_modal_general_media_watermark_desc')} <WatermarkRules />
      </p>
      <Switch
        aria-label={t('website_watermark')}
        checked={!isMarked}
        onChange={(isRemoved) => void change(!isRemoved)}
      />
    </div>
  );
}
