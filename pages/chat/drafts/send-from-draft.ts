import { appStore } from '#pages/core/store/app-store.ts';
import { type ProjectDraft, projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import type { SendingMessage, SendingScreen } from '../sending/send-message.ts';
import { addToDraft, draftFiles, moveDraft, presentName, QUICK_INPUT, START_SCREEN, takeFromDraft } from './drafts.ts';
import { keepOnItsWay, keepWithChat, type MessageOnItsWay, takeIfItArrives } from './on-their-way.ts';

type DraftPart = Pick<SendingScreen, 'files' | 'clearInput' | 'onTurn' | 'returnText' | 'onMessageSent'>;

/** A draft sends itself: it gives its text and files away, and gets them back if they were not sent. */
export function sendFromDraft(name: string): DraftPart {
  const draft = presentName(name);
  const { projectDraft: settings } = appStore.getState();
  let onItsWay: MessageOnItsWay | undefined;
  let settle = () => {};

  /** What was typed since Enter belongs to the next message of the same chat, and goes where that chat goes. */
  const end = (chat: string) => {
    settle();
    if (onItsWay && onItsWay.nextDraft !== onItsWay.draft) goWithChat(onItsWay.nextDraft, chat);
  };
  return {
    files: draftFiles(draft),
    clearInput(message) {
      onItsWay = { ...message, draft, nextDraft: beginsChatHere(draft, message) ? String(message.shownChatId) : draft };
      settle = keepOnItsWay(onItsWay);
      takeFromDraft(draft, message);
      if (onItsWay.nextDraft !== draft) moveDraft(draft, onItsWay.nextDraft);
    },
    onTurn(message) {
      if (!onItsWay) return;
      const chat = presentName(draft);
      onItsWay = { ...onItsWay, ...message, draft: chat, nextDraft: chat, isWaiting: false };
      const settleWaiting = settle;
      settle = keepOnItsWay(onItsWay);
      settleWaiting();
    },
    returnText(text, onArrival) {
      addToDraft(draft, { text, files: onItsWay?.files ?? [] });
      end(draft);
      if (!onArrival || !onItsWay) return;
      const { chatId } = onItsWay;
      const arrival = takeIfItArrives({ ...onItsWay, draft: presentName(draft) }, onArrival);
      void arrival.then(() => chatId || dropGiven(settings));
    },
    onMessageSent: (chatId) => end(String(chatId)),
  };
}

/** A text that nobody has typed, such as an example, can begin a chat, too, in which the user goes on writing at once. */
export function sendReadyText(): DraftPart {
  let begun = '';
  const end = (chat: string) => begun && goWithChat(begun, chat);
  return {
    clearInput({ chatId, shownChatId }) {
      begun = chatId ? '' : String(shownChatId);
    },
    returnText: () => end(START_SCREEN),
    onMessageSent: (chatId) => end(String(chatId)),
  };
}

/** The message that has begun a chat took them along; what the user has set since is for the next one. */
function dropGiven(settings: ProjectDraft): void {
  if (appStore.getState().projectDraft === settings) appStore.dispatch(projectDraftActions.clearProjectDraft());
}

function goWithChat(begun: string, chat: string): void {
  moveDraft(begun, chat);
  keepWithChat(begun, chat);
}

/** The user may have left the screen before the message did. */
const beginsChatHere = (draft: string, { chatId }: SendingMessage) =>
  draft !== QUICK_INPUT && !chatId && appStore.getState().history.currentChatId === null;
