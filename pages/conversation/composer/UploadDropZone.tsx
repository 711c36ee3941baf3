import clsx from 'clsx';
import { type DragEvent, type ReactNode, type Ref, useContext, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { DraftContext, useAttachFile } from '#pages/chat/drafts/draft-context.ts';
import styles from './UploadDropZone.module.css';

interface UploadDropZoneProps {
  readonly ref?: Ref<HTMLDivElement>;
  readonly disabled?: boolean;
  readonly className?: string;
  readonly children: ReactNode;
}

const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');

/** Files that are dropped on its content join the next message. */
export function UploadDropZone({ ref, disabled = false, className, children }: UploadDropZoneProps) {
  const [isOver, setIsOver] = useState(false);
  const attachFile = useAttachFile(useContext(DraftContext));

  const enter = (event: DragEvent) => {
    if (disabled || !hasFiles(event)) return;
    event.preventDefault();
    setIsOver(true);
  };
  const leave = (event: DragEvent<HTMLElement>) => {
    const isInside = event.relatedTarget instanceof Node && event.currentTarget.contains(event.relatedTarget);
    if (!isInside) setIsOver(false);
  };
  const drop = (event: DragEvent) => {
    setIsOver(false);
    if (disabled || !hasFiles(event)) return;
    event.preventDefault();
    const files = [...event.dataTransfer.files];
    for (const file of files) void attachFile(file, files, 'drag');
  };

  return (
    <div
      ref={ref}
      role="presentation"
      className={clsx(styles.zone, className)}
      onDragEnter={enter}
      onDragOver={enter}
      onDragLeave={leave}
      onDrop={drop}
    >
      {children}
      {isOver && <div className={styles.invitation}>{t('drop_files_here')}</div>}
    </div>
  );
}
