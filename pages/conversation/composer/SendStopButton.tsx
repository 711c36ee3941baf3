import clsx from 'clsx';
import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { StopTaskSquareIcon } from '#pages/icons/connector-icons.tsx';
import { Icon } from '#pages/icons/Icon.tsx';
import { IconButton } from '#pages/ui/IconButton.tsx';
import styles from './SendStopButton.module.css';

interface SendStopButtonProps {
  readonly canInvoke: boolean;
  readonly onSend: () => void;
  readonly canStopReply: boolean;
  readonly onStopReply: () => void;
  /** While the user writes, the button sends, although the agent is at work. */
  readonly hasInputContent: boolean;
  readonly size?: 'default' | 'small';
}

/** Sends; while the agent works and nothing is written, it stops the agent. */
export function SendStopButton({ size = 'default', ...props }: SendStopButtonProps) {
  const isRunning = useAppSelector(
    ({ history }) => history.chatHistoryMap[history.currentChatId ?? 0]?.chat_status === ChatStatus.Generating,
  );
  const isStop = isRunning && !props.hasInputContent;
  const canPress = isStop ? props.canStopReply : props.canInvoke;
  return (
    <IconButton
      tip={isStop ? t('pause_task_btn_tip') : undefined}
      label={isStop ? undefined : t('send')}
      disabled={!canPress}
      borderRadius={styles.round}
      className={clsx(styles.button, size === 'small' && styles.small, !canPress && styles.inactive)}
      onClick={isStop ? props.onStopReply : props.onSend}
    >
      {isStop ? (
        <StopTaskSquareIcon size={size === 'small' ? 10 : 12} />
      ) : (
        <Icon box={20} size={size === 'small' ? 16 : 20} lines="M12 20V4M5 11l7-7 7 7" />
      )}
    </IconButton>
  );
}
