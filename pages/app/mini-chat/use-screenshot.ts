import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { bytesFromBase64 } from '#pages/core/base64.ts';
import { toast } from '#pages/core/toast.ts';
import { asWrittenFile } from '#pages/core/uploads/upload-file-info.ts';
import { QUICK_INPUT } from '#pages/chat/drafts/drafts.ts';
import { useUploadPreCheck } from '#pages/core/uploads/use-upload-pre-check.ts';

/** A picture of a part of the screen joins the next message. */
export function useScreenshot() {
  const [isCapturing, setIsCapturing] = useState(false);
  const { attachFile } = useUploadPreCheck(QUICK_INPUT);

  const capture = async () => {
    setIsCapturing(true);
    try {
      const file = await takeScreenshot();
      if (file) await attachFile(file, [file], 'paste');
    } catch (error) {
      console.error('[MiniChat] Screenshot error:', error);
      toast.error(t('screenshot_failed'));
    } finally {
      setIsCapturing(false);
    }
  };
  return { isCapturing, capture: () => void capture() };
}

/** Nothing when the user gave up, or was told why there is no picture. */
async function takeScreenshot(): Promise<File | undefined> {
  const { workingDirectory } = await desktopAPI.getDesktopConfig();
  const shot = await desktopAPI.screenshotStart(workingDirectory);
  if (!shot.success) {
    const isRefused = shot.errorType === 'permission';
    if (isRefused) toast.error(t('screenshot_failed_open_permission'));
    else if (shot.errorType !== 'cancelled') toast.error(t('screenshot_failed'));
    return undefined;
  }
  const { success, content, error } = await fileToolAPI.read({ file_path: shot.filePath, encoding: 'base64' });
  if (!success || !content) throw new Error(error);
  const name = shot.filePath.split(/[\\/]/).at(-1) || 'screenshot.png';
  return asWrittenFile(new File([bytesFromBase64(content)], name, { type: 'image/png' }), shot.filePath);
}
