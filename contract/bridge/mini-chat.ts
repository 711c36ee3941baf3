import type { Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

/** The quick-input window. */
export const miniChatBridge = {
  miniChatCreate: operation<(chatId?: number) => Outcome>('mini-chat:create'),
  miniChatClose: operation<() => Outcome>('mini-chat:close'),
  miniChatShow: operation<() => Outcome>('mini-chat:show'),
  miniChatHide: operation<() => Outcome>('mini-chat:hide'),
  miniChatResize: operation<(height: number, resizable: boolean) => Outcome>('mini-chat:resize'),
  miniChatMaximize: operation<(chatId?: number) => Outcome>('mini-chat:maximize'),
  /** The window is made before anybody asks for it. Until it is first shown, nobody is there. */
  miniChatWasShown: operation<() => boolean>('mini-chat:was-shown'),

  onMiniChatShown: event('mini-chat:shown'),
  onSelectChat: event<number | undefined>('mini-chat:select-chat'),
  onMiniChatBlur: event('mini-chat:blur'),
};
