import { useEffect, useRef, useState } from 'react';
import { FileType } from '#pages/base/files/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { fileTypePictures } from '#pages/icons/file-type-pictures.tsx';
import { ImageViewer } from '../pictures/ImageViewer.tsx';
import { FileNotice } from './FileNotice.tsx';
import styles from './media-viewers.module.css';
import type { FileViewerProps } from './viewer-props.ts';

export function PictureViewer({ file }: FileViewerProps) {
  const failure = useFailure(file.file_url);
  if (failure.isFailed) return <FileNotice file={file} text={t('file_unreadable')} onRetry={failure.retry} />;
  return (
    <div className={styles.picture}>
      <ImageViewer file={file} preview onError={failure.fail} />
    </div>
  );
}

export function VideoViewer({ file }: FileViewerProps) {
  const player = useQuietWhenHidden<HTMLVideoElement>();
  const failure = useFailure(file.file_url);
  if (failure.isFailed) return <FileNotice file={file} text={t('file_unreadable')} onRetry={failure.retry} />;
  return (
    <video
      ref={player}
      src={file.file_url}
      aria-label={file.file_name}
      controls
      muted
      autoPlay
      className={styles.video}
      onError={failure.fail}
    />
  );
}

export function AudioViewer({ file }: FileViewerProps) {
  const player = useQuietWhenHidden<HTMLAudioElement>();
  const failure = useFailure(file.file_url);
  if (failure.isFailed) return <FileNotice file={file} text={t('file_unreadable')} onRetry={failure.retry} />;
  return (
    <div className={styles.audio}>
      <span aria-hidden className={styles.cover}>
        {fileTypePictures[FileType.MUSIC]}
      </span>
      <span>{file.file_name}</span>
      <audio
        ref={player}
        src={file.file_url}
        aria-label={file.file_name}
        controls
        muted
        autoPlay
        className={styles.player}
        onError={failure.fail}
      />
    </div>
  );
}

function useFailure(address: string) {
  const [failed, setFailed] = useState<string>();
  return { isFailed: failed === address, fail: () => setFailed(address), retry: () => setFailed(undefined) };
}

/** Nobody wants to hear what they no longer see. */
function useQuietWhenHidden<Player extends HTMLMediaElement>() {
  const player = useRef<Player>(null);
  const isCovered = usePageCovered();
  useEffect(() => {
    if (isCovered) player.current?.pause();
  }, [isCovered]);
  useEffect(() => {
    const observer = new IntersectionObserver((entries) => {
      if (entries.at(-1)?.isIntersecting === false) player.current?.pause();
    });
    if (player.current) observer.observe(player.current);
    return () => observer.disconnect();
  }, []);
  return player;
}
