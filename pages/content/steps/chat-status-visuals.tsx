import type { ComponentType, ReactElement } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { ModeSpinnerIcon, ModeSubAgentIcon } from '#pages/icons/chat-mode-icons.tsx';
import { Icon } from '#pages/icons/Icon.tsx';
import styles from './chat-status-visuals.module.css';

type ByCallStatus = Readonly<Record<ToolCallStatus, ReactElement>>;

const subAgent = <ModeSubAgentIcon />;

/** For the lines of sub-agents. */
export const toolCallStatusIcons: ByCallStatus = {
  [ToolCallStatus.Start]: (
    <span className={styles.spinning}>
      <ModeSpinnerIcon />
    </span>
  ),
  [ToolCallStatus.Finished]: subAgent,
  [ToolCallStatus.Failed]: subAgent,
};

const checkedCircle = (
  <Icon
    box={13}
    color="var(--text_default_tertiary)"
    lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M8 12.3l2.8 2.8L16 9.5"
  />
);

/** The small marks beside the steps of a list. */
export const compactToolCallStatusIcons: ByCallStatus = {
  [ToolCallStatus.Start]: (
    <span className={styles.breathing}>
      <svg width="12" height="12" aria-hidden>
        <defs>
          <linearGradient id="step-in-progress" gradientUnits="userSpaceOnUse" x1="2.57" y1="1.71" x2="9.43" y2="9.86">
            <stop stopColor="#E6EEF6" />
            <stop offset="0.635" stopColor="#5FABFC" />
            <stop offset="1" stopColor="#666BE3" />
          </linearGradient>
        </defs>
        <circle cx="6" cy="6" r="6" fill="url(#step-in-progress)" />
      </svg>
    </span>
  ),
  [ToolCallStatus.Finished]: checkedCircle,
  [ToolCallStatus.Failed]: checkedCircle,
};

/** A disc with an "i" cut out of it. */
const StatusIcon = ({ color }: { readonly color: string }) => (
  <svg width="16" height="16" viewBox="0 0 16 16" aria-hidden>
    <path
      fill={color}
      fillRule="evenodd"
      d="M8 1a7 7 0 1 1 0 14A7 7 0 0 1 8 1m0 3.1a.95.95 0 1 0 0 1.9.95.95 0 0 0 0-1.9m-.75 3.15v4.4h1.5v-4.4z"
    />
  </svg>
);

export const WarningStatusIcon = () => <StatusIcon color="var(--icon_status_warning)" />;
const ErrorStatusIcon = () => <StatusIcon color="var(--icon_status_error)" />;
export const NoticeIcon = () => <StatusIcon color="var(--icon_default_tertiary)" />;

export const errorDot = <span className={styles.dot} />;

export const chatStatusIcons: Readonly<Partial<Record<ChatStatus, ComponentType>>> = {
  [ChatStatus.WaitInput]: WarningStatusIcon,
  [ChatStatus.Error]: ErrorStatusIcon,
  [ChatStatus.WaitBrowserTakeover]: WarningStatusIcon,
};

export interface StatusNoticeLook {
  /** Style classes. */
  readonly bgColor: string;
  readonly btnColor: string;
  readonly textColor: string;
  readonly text: string;
  readonly btnText: string;
}

const PLAIN = { bgColor: '', btnColor: '', textColor: '', text: '', btnText: '' };
const WARNING = {
  bgColor: styles.warningGround ?? '',
  btnColor: styles.warningButton ?? '',
  textColor: styles.warningText ?? '',
};
const ERROR = {
  bgColor: styles.errorGround ?? '',
  btnColor: styles.errorButton ?? '',
  textColor: styles.errorText ?? '',
};

/** What the card below a chat says while it waits, in the language of the chat. */
export function getChatStatusNotice(language?: string): Readonly<Partial<Record<ChatStatus, StatusNoticeLook>>> {
  return {
    [ChatStatus.Generating]: PLAIN,
    [ChatStatus.Finished]: PLAIN,
    [ChatStatus.WaitInput]: { ...WARNING, text: tIn(language, 'wait_for_your_command_to_continue'), btnText: '' },
    [ChatStatus.Error]: { ...ERROR, text: tIn(language, 'retry_chat'), btnText: tIn(language, 'retry') },
    [ChatStatus.WaitBrowserTakeover]: {
      ...WARNING,
      text: tIn(language, 'wait_for_your_take_over_to_continue'),
      btnText: tIn(language, 'take_over'),
    },
  };
}
