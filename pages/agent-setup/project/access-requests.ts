import type { ChatMessage } from '#contract/records/message.ts';

export interface SecretRequest {
  disabled?: boolean;
  /** Its tool call names the secrets. */
  message?: ChatMessage;
  allRequired?: boolean;
  skipSendMessage?: boolean;
  expertId?: number;
  initialValues?: Record<string, string>;
}

export const SupabaseModalScope = { User: 'user', Chat: 'chat' } as const;
export type SupabaseModalScope = (typeof SupabaseModalScope)[keyof typeof SupabaseModalScope];

export interface DatabaseRequest {
  type: SupabaseModalScope;
  disabled?: boolean;
  /** The dialog opens by itself: nothing more may come up before the user has clicked. */
  isUnasked?: boolean;
  expertId?: number;
  onConfigured?: (config: Record<string, unknown>) => void;
}
