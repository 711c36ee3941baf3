import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import type { Done } from '#contract/bridge/outcome.ts';
import { handOverChat } from '#main/windows/open-chat.ts';
import {
  closeMiniChatWindow,
  createMiniChatWindow,
  hideMiniChatWindow,
  resizeMiniChatWindow,
  showMiniChatWindow,
  wasMiniChatShown,
} from '#main/windows/mini-chat.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

const DONE: Done = { success: true };

/** Pages send nothing, or null, for a new chat. */
function readChatId(chatId: number | null | undefined): number | undefined {
  if (chatId === null || chatId === undefined) return undefined;
  mustBe('number', { chatId });
  return chatId;
}

export function setupMiniChatIPC() {
  handle(miniChatBridge, {
    miniChatCreate: async (_caller, chatId) => {
      await createMiniChatWindow(readChatId(chatId));
      return DONE;
    },
    miniChatClose: () => {
      closeMiniChatWindow();
      return DONE;
    },
    miniChatShow: () => {
      showMiniChatWindow();
      return DONE;
    },
    miniChatHide: () => {
      hideMiniChatWindow();
      return DONE;
    },
    miniChatResize: (_caller, height, resizable) => {
      mustBe('number', { height });
      resizeMiniChatWindow(height, resizable);
      return DONE;
    },
    miniChatWasShown: wasMiniChatShown,
    miniChatMaximize: (_caller, chatId) => handOverChat(readChatId(chatId)),
  });
}
