import clsx from 'clsx';
import type { ReactNode } from 'react';
import type { ChatStatus } from '#contract/records/chat.ts';
import { chatStatusIcons, getChatStatusNotice } from '#pages/content/steps/chat-status-visuals.tsx';
import styles from './StatusCard.module.css';

interface StatusCardProps {
  /** Gives what is not said here. */
  readonly status: ChatStatus;
  readonly onClick?: () => void;
  readonly prefix?: ReactNode;
  readonly text?: ReactNode;
  readonly btnText?: string;
  readonly icon?: ReactNode;
  readonly bgColor?: string;
  readonly btnColor?: string;
  readonly textColor?: string;
  readonly language?: string;
  readonly hiddenBtn?: boolean;
  /** Further buttons. */
  readonly children?: ReactNode;
}

/** What a chat waits for, and the one action that moves it on. */
export function StatusCard(props: StatusCardProps) {
  const { status, onClick, hiddenBtn } = props;
  const look = getChatStatusNotice(props.language)[status];
  const StatusIcon = chatStatusIcons[status];
  const action = hiddenBtn ? '' : props.btnText || look?.btnText;
  return (
    // The whole card takes the pointer; the keyboard has its button.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions
    <div
      className={clsx(
        styles.card,
        onClick && action && styles.clickable,
        props.textColor ?? look?.textColor,
        props.bgColor ?? look?.bgColor,
      )}
      // The second half of a double click would press what the first has brought, such as "End Takeover".
      onClick={action && onClick ? ({ detail }) => detail < 2 && onClick() : undefined}
    >
      <span className={styles.icon}>{props.icon ?? (StatusIcon && <StatusIcon />)}</span>
      {props.prefix}
      <span>{props.text ?? look?.text}</span>
      {action && (
        <button type="button" className={clsx(styles.action, props.btnColor ?? look?.btnColor)}>
          {action}
        </button>
      )}
      {props.children}
    </div>
  );
}
