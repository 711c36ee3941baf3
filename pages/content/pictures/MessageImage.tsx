import { useEffect, useState } from 'react';
import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { isLocalPath, localImageToBlobUrl } from '#pages/core/files/local-image.ts';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { ImageViewer } from './ImageViewer.tsx';
import { linkedFile } from '../links/local-path.ts';
import styles from './MessageImage.module.css';

interface MessageImageProps {
  readonly src?: string;
  readonly alt?: string;
  /** Gives it another size than pictures between texts have. */
  readonly className?: string;
}

/** A picture in a message: one of the web, one that the text brings along, or a file of the task. */
export function MessageImage({ src = '', alt = '', className = styles.frame }: MessageImageProps) {
  const { chatId, folder, livesWithService } = useChatSurroundings();
  const stored = livesWithService && chatId ? linkedFile(src, folder, true) : undefined;
  const address = useImageAddress(stored ? storedFileUrl(chatId!, stored) : src, folder);
  const returns = useConnectionReturns();
  const [failed, setFailed] = useState<string>();
  const attempt = `${returns} ${src}`;
  if (!src) return null;
  if (address === null || failed === attempt)
    return (
      <span className={styles.failed} title={src.startsWith('data:') ? undefined : src}>
        {alt ? `${alt}: ${t('pic_load_failed')}` : t('pic_load_failed')}
      </span>
    );
  return (
    <div className={className}>
      {address && (
        <ImageViewer
          file={{ file_url: address, file_name: alt || baseName(src) }}
          preview
          onError={() => setFailed(attempt)}
        />
      )}
    </div>
  );
}

/** What an image element can load; undefined while a file is read, null when there is nothing to show. */
function useImageAddress(src: string, folder?: string): string | null | undefined {
  const [read, setRead] = useState<{ readonly src: string; readonly address: string | null }>();
  useEffect(() => {
    if (!isLocalPath(src)) return undefined;
    let isWanted = true;
    let address: string | null = null;
    void readImage(src, folder).then((blobAddress) => {
      address = blobAddress;
      if (isWanted) setRead({ src, address });
      else if (address) URL.revokeObjectURL(address);
    });
    return () => {
      isWanted = false;
      if (address) URL.revokeObjectURL(address);
    };
  }, [src, folder]);

  if (!isLocalPath(src)) return /^(?:https?:|data:image\/)/i.test(src) ? src : null;
  return read?.src === src ? read.address : undefined;
}

async function readImage(src: string, folder?: string): Promise<string | null> {
  const path = linkedFile(src, folder);
  if (!path) return null;
  const address = await localImageToBlobUrl(path);
  return address === path ? null : address;
}
