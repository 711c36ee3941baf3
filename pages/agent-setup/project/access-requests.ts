import type { ChatMessage } from '#contract/records/message.ts';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';

/** What is set up belongs to a chat, or to an expert of the user's. */
type Owner =
  | { readonly chatId: number; readonly expertId?: never }
  | { readonly expertId: number; readonly chatId?: never };

export type SecretRequest = Owner & {
  disabled?: boolean;
  /** Its tool call names the secrets. */
  message: Pick<ChatMessage, 'tool_call'>;
  allRequired?: boolean;
  skipSendMessage?: boolean;
  /** The dialog opens by itself: whoever goes on typing must not type into it. */
  isUnasked?: boolean;
  initialValues?: Record<string, string>;
};

export const SupabaseModalScope = { User: 'user', Chat: 'chat' } as const;
export type SupabaseModalScope = (typeof SupabaseModalScope)[keyof typeof SupabaseModalScope];

export type DatabaseRequest =
  | { type: typeof SupabaseModalScope.User }
  | (Owner & {
      type: typeof SupabaseModalScope.Chat;
      disabled?: boolean;
      /** The dialog opens by itself: nothing more may come up before the user has clicked. */
      isUnasked?: boolean;
      onConfigured?: (config: SupabaseConfigEntry) => void;
    });
