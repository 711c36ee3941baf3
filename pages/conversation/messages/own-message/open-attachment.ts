import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { DELIVERABLE_FILE_TYPES } from '#pages/core/deliverables.ts';
import { downloadByUrl } from '#pages/core/files/download.ts';
import { isLocalPath } from '#pages/core/files/local-image.ts';
import { showInFolder } from '#pages/core/files/open-local-file.ts';
import { appStore } from '#pages/core/store/app-store.ts';

/** Shows a file that the user sent: in its folder while it lies on this machine, else in the panel beside the chat. */
export function openAttachment(url: string | undefined, name: string, path: string | undefined): void {
  if (path && isLocalPath(path)) {
    showInFolder(path);
  } else if (url && DELIVERABLE_FILE_TYPES.includes(getFileType(name))) {
    appStore.dispatch(studioActions.setPreviewFile({ file_url: url, file_name: name }));
    appStore.dispatch(studioActions.setStudioSelectedKey(StudioTab.file));
  } else if (url) {
    void downloadByUrl(url, name);
  }
}
