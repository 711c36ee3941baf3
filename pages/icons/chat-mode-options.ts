import type { ComponentType } from 'react';

import { ChatType } from '#contract/records/chat.ts';

import { chatModeIcons } from './chat-mode-icons.tsx';
import type { Sized } from './Icon.tsx';

export interface ChatModeOption {
  readonly type: ChatType;
  readonly icon: ComponentType<Sized>;
  readonly labelKey: 'mode_lightning_name' | 'agent_lab_mode' | 'mode_pro_name';
  readonly descKey: 'mode_lightning_desc' | 'agent_lab_desc' | 'mode_pro_desc';
}

/** The modes of a chat in the order in which they are offered. */
export const CHAT_MODE_OPTIONS: readonly ChatModeOption[] = [
  {
    type: ChatType.Chat,
    icon: chatModeIcons[ChatType.Chat],
    labelKey: 'mode_lightning_name',
    descKey: 'mode_lightning_desc',
  },
  {
    type: ChatType.AgentLab,
    icon: chatModeIcons[ChatType.AgentLab],
    labelKey: 'agent_lab_mode',
    descKey: 'agent_lab_desc',
  },
  {
    type: ChatType.Agent,
    icon: chatModeIcons[ChatType.Agent],
    labelKey: 'mode_pro_name',
    descKey: 'mode_pro_desc',
  },
];
