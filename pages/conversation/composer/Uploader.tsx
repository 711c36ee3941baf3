import { type ReactNode, useContext, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { DraftContext, useAttachFile } from '#pages/chat/drafts/draft-context.ts';
import { AttachIcon } from '#pages/icons/action-icons.tsx';
import { IconButton, type IconButtonProps } from '#pages/ui/buttons/IconButton.tsx';

interface UploaderProps<Result> extends Pick<IconButtonProps, 'className' | 'placement' | 'disabled'> {
  readonly multiple?: boolean;
  /** Extensions; those that the service takes when absent. */
  readonly accept?: readonly string[];
  /** What becomes of a picked file; without it the file joins the next message. */
  readonly customUpload?: (file: File) => Promise<Result>;
  readonly onUploadSuccess?: (result: Result) => void;
  readonly onUploadError?: (error: Error) => void;
  /** The system's dialog is in front of the window, or gone again. */
  readonly onDialogChange?: (isOpen: boolean) => void;
  readonly children?: ReactNode;
}

/** The button with which files are picked. */
export function Uploader<Result = unknown>(props: UploaderProps<Result>) {
  const { multiple = true, customUpload, onDialogChange } = props;
  const input = useRef<HTMLInputElement>(null);
  const accepted = useAppSelector(({ global }) => global.agentConfig?.file_accept_types);
  const attachFile = useAttachFile(useContext(DraftContext));

  const openDialog = () => {
    onDialogChange?.(true);
    input.current?.addEventListener('cancel', () => onDialogChange?.(false), { once: true });
    input.current?.click();
  };
  const uploadCustom = async (file: File, upload: (file: File) => Promise<Result>) => {
    try {
      props.onUploadSuccess?.(await upload(file));
    } catch (error) {
      console.error('Upload failed:', error);
      props.onUploadError?.(error instanceof Error ? error : new Error('Upload failed'));
    }
  };
  const take = (files: readonly File[]) => {
    for (const file of files) void (customUpload ? uploadCustom(file, customUpload) : attachFile(file, files));
  };

  return (
    <>
      <IconButton
        tip={t('upload_files_tip')}
        placement={props.placement}
        className={props.className}
        disabled={props.disabled}
        onClick={openDialog}
      >
        {props.children ?? <AttachIcon />}
      </IconButton>
      <input
        ref={input}
        type="file"
        hidden
        multiple={multiple}
        accept={(props.accept ?? accepted)?.join(',')}
        onChange={({ target }) => {
          onDialogChange?.(false);
          take([...(target.files ?? [])]);
          // The same file can be picked again.
          target.value = '';
        }}
      />
    </>
  );
}
