import clsx from 'clsx';
import { useContext, useEffect, useState } from 'react';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { localImageToBlobUrl } from '#pages/core/files/local-image.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { uploadActions, type UploadFileInfo, UploadStatus } from '#pages/core/store/slices/upload-slice.ts';
import { DraftContext, useDraftFiles } from '#pages/chat/drafts/draft-context.ts';
import { dropKeptFile } from '#pages/core/uploads/kept-files.ts';
import { useUploadPreCheck } from '#pages/core/uploads/use-upload-pre-check.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { UploadFileDisplay } from './UploadFileDisplay.tsx';
import { useSideScroll } from './use-side-scroll.ts';
import styles from './AttachmentStrip.module.css';

/** The files that go with the next message, in one row. */
export function AttachmentStrip({ className }: { readonly className?: string }) {
  const files = useDraftFiles();
  const { row, canScrollLeft, canScrollRight, holdArrow } = useSideScroll(files);
  if (files.length === 0) return null;
  return (
    <div className={clsx(styles.strip, className)}>
      <div ref={row} className={styles.row} data-left-scroll={canScrollLeft} data-right-scroll={canScrollRight}>
        {files.map((file) => (
          <Attachment key={file.uuid} info={file} />
        ))}
      </div>
      {/* By keyboard it scrolls with the focus. */}
      {canScrollLeft && (
        <button type="button" tabIndex={-1} aria-hidden className={clsx(styles.arrow, styles.left)} {...holdArrow(-1)}>
          <ChevronIcon size={16} />
        </button>
      )}
      {canScrollRight && (
        <button type="button" tabIndex={-1} aria-hidden className={clsx(styles.arrow, styles.right)} {...holdArrow(1)}>
          <ChevronIcon size={16} />
        </button>
      )}
    </div>
  );
}

function Attachment({ info }: { readonly info: UploadFileInfo }) {
  const dispatch = useAppDispatch();
  const { retryUpload } = useUploadPreCheck(useContext(DraftContext).draft);
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const state = useAppSelector(({ upload }) => upload.uploadStatusInfo[info.uuid]);
  const { uuid, fileName, file, localPath } = info;
  const isPicture = getFileType(fileName) === FileType.IMAGE && (file || localPath);
  return (
    <UploadFileDisplay
      fileName={fileName}
      fileSize={info.fileSize || file?.size}
      status={state?.status ?? UploadStatus.UPLOADING}
      progress={state?.progress}
      iconWrapperSize={40}
      iconNode={isPicture ? <PicturePreview file={file} path={localPath} /> : undefined}
      handleClearFile={() => {
        dispatch(uploadActions.removeFile(uuid));
        void dropKeptFile(uuid);
      }}
      handleRetry={() => void retryUpload(info, chatId)}
    />
  );
}

/** After a restart there is only the path. */
function PicturePreview({ file, path = '' }: { readonly file?: File; readonly path?: string }) {
  const [url, setUrl] = useState<string>();
  useEffect(() => {
    const address = file ? Promise.resolve(URL.createObjectURL(file)) : localImageToBlobUrl(path);
    void address.then(setUrl);
    return () => void address.then((made) => URL.revokeObjectURL(made));
  }, [file, path]);
  return <img src={url} alt="" className={styles.preview} />;
}
