import type { ChatMessage } from '#contract/records/message.ts';

export const EditRevertType = { Edit: 'edit', Revert: 'revert' } as const;
export type EditRevertType = (typeof EditRevertType)[keyof typeof EditRevertType];

export interface EditMessageRequest {
  type: EditRevertType;
  msg_id: number;
  chat_id: number;
  editContent?: string;
  message?: ChatMessage;
  isFirst?: boolean;
}
