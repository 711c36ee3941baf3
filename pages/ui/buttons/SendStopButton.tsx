import clsx from 'clsx';
import { t } from '#pages/base/translate.ts';
import { StopTaskSquareIcon } from '#pages/icons/connector-icons.tsx';
import { Icon } from '#pages/icons/Icon.tsx';
import { IconButton } from './IconButton.tsx';
import styles from './SendStopButton.module.css';

interface SendStopButtonProps {
  /** The agent works in the chat of this box. */
  readonly isRunning: boolean;
  readonly canInvoke: boolean;
  readonly onSend: () => void;
  readonly canStopReply: boolean;
  readonly onStopReply?: () => void;
  readonly hasInputContent: boolean;
  readonly size?: 'default' | 'small';
}

/** Sends; while the agent works, it can be stopped here, also by someone who has begun to write. */
export function SendStopButton({
  size = 'default',
  isRunning,
  canInvoke,
  canStopReply,
  ...props
}: SendStopButtonProps) {
  const look = (canPress: boolean) =>
    clsx(styles.button, size === 'small' && styles.small, !canPress && styles.inactive);
  return (
    <>
      {isRunning && (
        <IconButton
          tip={t('pause_task_btn_tip')}
          disabled={!canStopReply}
          borderRadius={styles.round}
          className={look(canStopReply)}
          // Where "Send" was: the second half of a double click on that isn't meant for this.
          onClick={({ detail }) => detail !== 2 && props.onStopReply?.()}
        >
          <StopTaskSquareIcon size={size === 'small' ? 10 : 12} />
        </IconButton>
      )}
      {(!isRunning || props.hasInputContent) && (
        <IconButton
          label={t('send')}
          disabled={!canInvoke}
          borderRadius={styles.round}
          className={look(canInvoke)}
          onClick={props.onSend}
        >
          <Icon box={20} size={size === 'small' ? 16 : 20} lines="M12 20V4M5 11l7-7 7 7" />
        </IconButton>
      )}
    </>
  );
}
