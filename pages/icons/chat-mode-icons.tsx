import type { ComponentType } from 'react';

import { ChatType } from '#contract/records/chat.ts';

import { Icon, type Sized } from './Icon.tsx';
import { RING } from './outlines.ts';

export const ModeChatIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M15.914 4a1.5 1.5 0 0 0-2.474-1.561l-9 9A1.5 1.5 0 0 0 5.5 14h4.002a.5.5 0 0 1 .471.666L8.086 20a1.5 1.5 0 0 0 2.475 1.56l9-9A1.5 1.5 0 0 0 18.5 10h-3.997a.5.5 0 0 1-.472-.667z"
  />
);

export const ModeAgentLabIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M15.39 4.39a1 1 0 0 0 1.68-.474 2.5 2.5 0 1 1 3.014 3.015 1 1 0 0 0-.474 1.68l1.683 1.682a2.414 2.414 0 0 1 0 3.414L19.61 15.39a1 1 0 0 1-1.68-.474 2.5 2.5 0 1 0-3.014 3.015 1 1 0 0 1 .474 1.68l-1.683 1.682a2.414 2.414 0 0 1-3.414 0L8.61 19.61a1 1 0 0 0-1.68.474 2.5 2.5 0 1 1-3.014-3.015 1 1 0 0 0 .474-1.68l-1.683-1.682a2.414 2.414 0 0 1 0-3.414L4.39 8.61a1 1 0 0 1 1.68.474 2.5 2.5 0 1 0 3.014-3.015 1 1 0 0 1-.474-1.68l1.683-1.682a2.414 2.414 0 0 1 3.414 0z"
  />
);

export const ModeAgentIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M13.63 19.28L13.84 19.5A4 4 0 0 0 19.5 13.84L13.63 7.97M10.37 4.72L10.16 4.5A4 4 0 0 0 4.5 10.16L10.37 16.03M19.28 10.37L19.5 10.16A4 4 0 0 0 13.84 4.5L7.97 10.37M4.72 13.63L4.5 13.84A4 4 0 0 0 10.16 19.5L16.03 13.63"
  />
);

export const chatModeIcons: Readonly<Record<ChatType, ComponentType<Sized>>> = {
  [ChatType.Chat]: ModeChatIcon,
  [ChatType.AgentLab]: ModeAgentLabIcon,
  [ChatType.Agent]: ModeAgentIcon,
};

export const ModeSubAgentIcon = ({ size = 16 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M10.586 5.414l-5.172 5.172M18.586 13.414l-5.172 5.172M6 12h12M10 20a2 2 0 1 0 4 0 2 2 0 1 0-4 0M10 4a2 2 0 1 0 4 0 2 2 0 1 0-4 0M18 12a2 2 0 1 0 4 0 2 2 0 1 0-4 0M2 12a2 2 0 1 0 4 0 2 2 0 1 0-4 0"
  />
);

export const ModeClearBadgeIcon = ({ size = 16 }: Sized) => (
  <Icon box={16} size={size} color="var(--text_default_accent)">
    <path d={RING} fill="var(--bg_status_blue)" stroke="none" />
    <path d="M15.5 8.5l-7 7M8.5 8.5l7 7" />
  </Icon>
);

/** Stands still by itself: the box around it turns. */
export const ModeSpinnerIcon = () => (
  <Icon box={14} stroke={1.3}>
    <path d={RING} opacity={0.2} />
    <path d="M2 12a10 10 0 1 0 10-10" opacity={0.7} />
  </Icon>
);

export const ModeInstructionsIcon = () => (
  <Icon
    box={20}
    lines="M12 5v16M20.001 19A2 2 0 0 0 22 17V5a2 2 0 0 0-1.999-2L16 3.002A5 5 0 0 0 12 5a5 5 0 0 0-4-2H4a2 2 0 0 0-2 2v12a2 2 0 0 0 1.999 2H8a5 5 0 0 1 4 2 5 5 0 0 1 4-2z"
  />
);

/** Marks what only the desktop app can do; shown elsewhere. */
export const ModeDesktopOnlyIcon = () => (
  <Icon
    box={16}
    lines="M18 5a2 2 0 0 1 2 2v8.526a2 2 0 0 0 .212.897l1.068 2.127a1 1 0 0 1-.9 1.45H3.62a1 1 0 0 1-.9-1.45l1.068-2.127A2 2 0 0 0 4 15.526V7a2 2 0 0 1 2-2zM20.054 15.987H3.946"
  />
);
