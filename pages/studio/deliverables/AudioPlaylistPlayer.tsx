import { Slider } from 'antd';
import clsx from 'clsx';
import { useEffect, useRef, useState } from 'react';
import { FileType } from '#pages/base/files/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { toast } from '#pages/core/toast.ts';
import { getFileTypeIcon } from '#pages/icons/file-type-icons.tsx';
import { PlayingBarsIcon } from '#pages/icons/PlayingBarsIcon.tsx';
import { UtilityPauseCircleIcon, UtilityPlayIcon } from '#pages/icons/utility-icons.tsx';
import { Download } from '../results/TaskFolderTree.tsx';
import { useRunning } from '../results/use-running.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import styles from './AudioPlaylistPlayer.module.css';
import type { DeliveredFile } from './DeliveryThumbnails.tsx';

interface AudioPlaylistPlayerProps {
  readonly files: readonly DeliveredFile[];
  readonly shown: DeliveredFile;
  readonly onShow: (path: string) => void;
  readonly isVisible: boolean;
}

/** Music that was delivered together: one piece is ready to play, the others are a click away. */
export function AudioPlaylistPlayer({ files, shown, onShow, isVisible }: AudioPlaylistPlayerProps) {
  const [isPlaying, setIsPlaying] = useState(false);
  const { isRunning, run } = useRunning();
  const downloadOf = ({ file_url: url, file_name: name }: DeliveredFile) => (
    <Download isRunning={isRunning(url)} onStart={() => void run(url, () => downloadTaskFile(url, name))} />
  );
  return (
    <ToolCallBaseWrapper>
      <ul className={styles.list}>
        {files.map((file) => {
          const isShown = file === shown;
          return (
            <li key={file.file_path} className={clsx(styles.piece, isShown && styles.shown)}>
              <button
                type="button"
                aria-current={isShown}
                className={styles.name}
                onClick={() => {
                  if (!isShown) setIsPlaying(false);
                  onShow(file.file_path);
                }}
              >
                <span className={styles.mark}>
                  {isShown && isPlaying ? <PlayingBarsIcon /> : getFileTypeIcon(FileType.MUSIC, 20).icon}
                </span>
                <span className={styles.text}>{file.file_name}</span>
              </button>
              <span className={styles.download}>{downloadOf(file)}</span>
            </li>
          );
        })}
      </ul>
      <div className={styles.bar}>
        <span className={styles.text} title={shown.file_name}>
          {shown.file_name}
        </span>
        <Player
          key={shown.file_path}
          address={shown.file_url}
          isPlaying={isPlaying}
          onPlaying={setIsPlaying}
          isVisible={isVisible}
        />
        {downloadOf(shown)}
      </div>
    </ToolCallBaseWrapper>
  );
}

interface PlayerProps {
  readonly address: string;
  readonly isPlaying: boolean;
  readonly onPlaying: (isPlaying: boolean) => void;
  readonly isVisible: boolean;
}

function Player({ address, isPlaying, onPlaying, isVisible }: PlayerProps) {
  const audio = useRef<HTMLAudioElement>(null);
  const [time, setTime] = useState(0);
  const [duration, setDuration] = useState(0);
  useEffect(() => {
    // Nobody wants to hear what they no longer see.
    if (!isVisible) audio.current?.pause();
  }, [isVisible]);

  const toggle = () => {
    if (isPlaying) audio.current?.pause();
    else audio.current?.play().catch(tellFailure);
  };
  const seek = (to: number) => {
    setTime(to);
    if (audio.current) audio.current.currentTime = to;
  };
  return (
    <>
      <button
        type="button"
        className={styles.play}
        aria-label={t(isPlaying ? 'audio_pause' : 'audio_play')}
        onClick={toggle}
      >
        {isPlaying ? <UtilityPauseCircleIcon /> : <UtilityPlayIcon />}
      </button>
      <div className={styles.position}>
        <span>{timeText(time)}</span>
        <Slider
          className={styles.seek}
          value={time}
          max={duration || 1}
          step={duration / 100 || 1}
          disabled={duration === 0}
          tooltip={{ open: false }}
          ariaLabelForHandle={t('audio_position')}
          ariaValueTextFormatterForHandle={timeText}
          onChange={seek}
        />
        <span>{timeText(duration)}</span>
      </div>
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- there is nothing to read in music */}
      <audio
        ref={audio}
        src={address}
        preload="metadata"
        onTimeUpdate={({ currentTarget }) => setTime(currentTarget.currentTime)}
        onLoadedMetadata={({ currentTarget }) =>
          setDuration(Number.isFinite(currentTarget.duration) ? currentTarget.duration : 0)
        }
        onPlay={() => onPlaying(true)}
        onPause={() => onPlaying(false)}
        onEnded={() => seek(0)}
      />
    </>
  );
}

function tellFailure({ name }: Error): void {
  // The user has stopped it, or gone to another piece, before there was anything to hear.
  if (name !== 'AbortError') toast.error(t('file_unreadable'));
}

const timeText = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
