import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Whether downloaded files carry the watermark from now on. Tells whether the service has taken it; the user knows why not. */
export async function saveWatermark(isMarked: boolean): Promise<boolean> {
  try {
    const answer = await userServiceApi.updateWaterMarkSetting({ enable_water_mark: isMarked });
    if (!isAccepted(answer)) {
      toast.error(answer.base_resp?.status_msg || t('settings_modal_general_media_watermark_failed'));
      return false;
    }
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to change the watermark setting:', error);
    return false;
  }
  appStore.dispatch(globalActions.setMediaWatermarkEnabled(isMarked));
  return true;
}
