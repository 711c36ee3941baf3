import { getFileType } from '#pages/base/files/file-kind.ts';
import { baseName, splitExtension } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { FileDownloadIcon } from '#pages/icons/file-icons.tsx';
import { getFileTypeIcon } from '#pages/icons/file-type-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { UtilityPlayIcon } from '#pages/icons/utility-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { FileViewer } from '../files/FileViewer.tsx';
import { deliveredFile, type FilesKind } from './deliverable.ts';
import styles from './DeliveredFiles.module.css';

interface DeliveredFilesProps {
  readonly chatId: number;
  readonly paths: readonly string[];
  readonly kind: FilesKind;
  readonly onOpen: (path: string) => void;
}

/** Pictures and films as they look, all others by name. */
export function DeliveredFiles({ chatId, paths, kind, onOpen }: DeliveredFilesProps) {
  return (
    <div className={styles.list}>
      {paths.map((path) => {
        const card = { chatId, path, onOpen: () => onOpen(path) };
        return (
          <div key={path} className={styles[kind]}>
            {kind === 'image' || kind === 'video' ? (
              <Tile {...card} isVideo={kind === 'video'} />
            ) : kind === 'other' ? (
              <Attached {...card} />
            ) : (
              <Named {...card} hasDownload={kind === 'text'} />
            )}
          </div>
        );
      })}
    </div>
  );
}

interface CardProps {
  readonly chatId: number;
  readonly path: string;
  readonly onOpen: () => void;
}

function Tile({ chatId, path, onOpen, isVideo }: CardProps & { readonly isVideo: boolean }) {
  const { file_name: name, file_url: url } = deliveredFile(chatId, path);
  return (
    <button
      type="button"
      className={styles.tile}
      title={name}
      aria-label={t('deliverable_open', name)}
      onClick={onOpen}
    >
      {isVideo ? (
        <>
          <video src={url} muted playsInline preload="metadata" tabIndex={-1} />
          <span className={styles.play}>
            <UtilityPlayIcon />
          </span>
        </>
      ) : (
        <img src={url} alt="" loading="lazy" referrerPolicy="no-referrer" />
      )}
    </button>
  );
}

function Named({ chatId, path, onOpen, hasDownload }: CardProps & { readonly hasDownload: boolean }) {
  const { file_name: name, file_url: url } = deliveredFile(chatId, path);
  return (
    <>
      <button type="button" className={styles.named} title={name} onClick={onOpen}>
        <TypeMark name={name} />
        <span className={styles.words}>
          <span className={styles.name}>{name}</span>
          <span className={styles.extension}>{splitExtension(name).ext.toLowerCase()}</span>
        </span>
      </button>
      {hasDownload && (
        <IconButton tip={t('download')} onClick={() => void downloadTaskFile(url, name)}>
          <FileDownloadIcon />
        </IconButton>
      )}
    </>
  );
}

/** A file that may have no viewer says so itself, and how it can be had. */
function Attached({ chatId, path, onOpen }: CardProps) {
  return (
    <>
      <button type="button" className={styles.named} title={path} onClick={onOpen}>
        <TypeMark name={baseName(path)} />
        <span className={styles.name}>{path}</span>
        <ChevronRightIcon />
      </button>
      {!webAddress(path) && (
        <div className={styles.content}>
          <FileViewer file={deliveredFile(chatId, path)} />
        </div>
      )}
    </>
  );
}

function TypeMark({ name }: { readonly name: string }) {
  const { icon, color } = getFileTypeIcon(getFileType(name), 24);
  return (
    <span className={styles.mark} style={{ background: color }}>
      {icon}
    </span>
  );
}
