import { type ChatStatus as Status, type SendMessageRequest, ChatStatus, StorageType } from '#contract/records/chat.ts';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { AgentEventType } from '#contract/records/agent-event.ts';
import { MessageType, type ChatMessage, type MessageAttachment } from '#contract/records/message.ts';
import { hasTexts, loadTexts } from '#pages/base/translate.ts';
import { isQuickInput } from '#pages/core/page-paths.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { desktopActions } from '#pages/core/store/slices/desktop-slice.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { type ProjectDraft, projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { layoutActions } from '#pages/core/store/slices/layout-slice.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { historyActions } from '../history/history-slice.ts';
import { languageOfText } from '../history/message-changes.ts';
import { initChatMessageHistory } from '../history/open-chat.ts';
import { asyncAddChatMessageHistory } from '../history/pushed-messages.ts';
import { streamActions } from '../streaming/stream-slice.ts';
import { rememberNamedFolder } from '../working-folder/chat-folder.ts';
import { claimChat, claimNewChat } from './claim-new-chat.ts';
import type { SentMessage } from './post-message.ts';
import { selectedExperts } from './message-selections.ts';
import type { MessageExtra, SendingScreen } from './send-message.ts';

/** A message on its way, with everything as it was when the user sent it. */
export interface Outgoing {
  readonly text: string;
  readonly extra: MessageExtra;
  /** Absent for the first message of a new chat. */
  readonly chatId?: number;
  readonly openChatId: number | null;
  /** Its time, and its id until the service gives another. */
  readonly sentAt: number;
  readonly selections: Partial<SendMessageRequest>;
  readonly pickedElement: PickedElement | null;
  readonly pickedFolder?: string;
  /** Goes along with the first message of a new chat only. */
  readonly projectDraft?: ProjectDraft;
  readonly previousStatus?: Status;
}

/** The id under which the message is shown: its chat's own while that is open, else a provisional one. */
export const shownChatId = ({ chatId, openChatId, sentAt }: Outgoing): number =>
  chatId && chatId === openChatId ? chatId : -sentAt;

/** The chat that a message was written to may have got its id since. */
export function inPresentChat(message: Outgoing): Outgoing {
  const { chatId, openChatId, sentAt } = message;
  const state = appStore.getState();
  const present = chatId && state.history.sending[sentAt];
  if (!present || present === chatId) return message;
  return {
    ...message,
    selections: { ...message.selections, ...selectedExperts(state, present) },
    chatId: present,
    openChatId: openChatId === chatId ? present : openChatId,
    // The message before it has begun a run.
    previousStatus: state.history.chatHistoryMap[present]?.chat_status,
  };
}

/** Whether the user is still in this chat, and not on the way to another one. */
function isStillIn(chatId: number | null): boolean {
  const { currentChatId, openingChatId } = appStore.getState().history;
  return currentChatId === chatId && (openingChatId === null || openingChatId === chatId);
}
const isShown = (message: Outgoing) => isStillIn(shownChatId(message));

/** The service knows no chat whose first message is still on its way. */
const isKnown = (chatId: number | undefined): chatId is number => chatId !== undefined && chatId > 0;

/** The message stands in its chat before the service has it. */
export function show(message: Outgoing, attachments: MessageAttachment[]): void {
  const { chatId, openChatId, extra, text, sentAt, selections } = message;
  const { dispatch } = appStore;
  const shownId = shownChatId(message);
  const shownMessage: ChatMessage = {
    chat_id: shownId,
    msg_id: sentAt,
    msg_type: extra.is_user_selection ? MessageType.UserSelection : MessageType.User,
    msg_content: text,
    timestamp: sentAt,
    attachments,
    extra_info: { website_selection: selections.website_selection },
  };
  if (isKnown(chatId)) dispatch(historyActions.updateChatStatus({ chat_id: chatId, status: ChatStatus.Generating }));
  if (shownId === chatId) {
    dispatch(streamActions.clearChatStreamMessages({ chat_id: chatId }));
    const type = AgentEventType.AgentMessage;
    dispatch(asyncAddChatMessageHistory({ type, chat_id: chatId, chat_message: shownMessage }));
  } else if (!chatId && isStillIn(openChatId)) {
    dispatch(historyActions.setChatMessageHistory([shownMessage]));
    dispatch(historyActions.setCurrentChatId(shownId));
    dispatch(layoutActions.setLatestUserMessageId(sentAt));
    void speakLanguageOf(shownMessage);
  }
  // The next page that the agent writes shows itself.
  if (isShown(message)) dispatch(studioActions.resetHtmlViewer());
}

/** The first message decides the language of a chat, whose texts may have to be fetched. */
async function speakLanguageOf({ msg_content: text }: ChatMessage): Promise<void> {
  const language = languageOfText(text);
  if (hasTexts(language)) return;
  await loadTexts(language);
  const { chatMessageHistory: messages } = appStore.getState().history;
  if (messages[0]?.msg_content === text) appStore.dispatch(historyActions.setChatMessageHistory(messages));
}

/** Takes a message that was not sent out of the chat again. */
export function withdraw(message: Outgoing, screen: SendingScreen): void {
  const { chatId, sentAt, previousStatus, pickedElement } = message;
  const { dispatch } = appStore;
  const shownId = shownChatId(message);
  const wasShown = isShown(message);
  dispatch(historyActions.removeChatMessageHistory({ chat_id: shownId, msg_ids: [sentAt] }));
  // What a run that was under way has become since is newer.
  if (isKnown(chatId) && previousStatus !== ChatStatus.Generating) {
    const status = previousStatus ?? ChatStatus.Finished;
    dispatch(historyActions.updateChatStatus({ chat_id: chatId, status }));
  }
  if (wasShown && pickedElement) dispatch(editModeActions.setClickedNode(pickedElement));
  if (shownId === chatId) return;
  dispatch(historyActions.removeChatHistory({ chatId: shownId }));
  if (!wasShown) return;
  dispatch(historyActions.setCurrentChatId(null));
  // Where a task begins, its screen comes back by itself.
  if (location.pathname.startsWith('/chat')) screen.navigate('/');
}

/** The message has become part of a chat of the service. */
export function adopt(message: Outgoing, request: SendMessageRequest, sent: SentMessage, screen: SendingScreen): void {
  const { chatId, sentAt, text, pickedElement } = message;
  const { dispatch } = appStore;
  const shownId = shownChatId(message);
  const wasShown = isShown(message);

  if (chatId) claimChat(chatId);
  else claimNewChat(sent);
  keepFolder(message, request, sent, wasShown);
  if (wasShown) dispatch(historyActions.setCurrentChatId(sent.chat_id));
  if (shownId !== chatId) {
    dispatch(historyActions.removeChatHistory({ chatId: shownId }));
    dispatch(historyActions.moveSending({ from: shownId, to: sent.chat_id }));
  }
  if (sent.msg_id) {
    const change = { oldMsgId: sentAt, newMsgId: sent.msg_id, new_msg_content: text };
    dispatch(historyActions.updateChatMessageId({ chat_id: sent.chat_id, ...change }));
  }
  // What was pushed since the request is newer than its answer.
  const pushedStatus = appStore.getState().history.chatHistoryMap[sent.chat_id]?.chat_status;
  const status = pushedStatus ?? ChatStatus.Generating;
  const { expert_ids, expert_usage_mode } = request;
  const experts = chatId ? {} : { expert_ids, expert_usage_mode };
  dispatch(
    historyActions.updateChatStatus({ chat_id: sent.chat_id, status, storage_type: StorageType.Nas, ...experts }),
  );

  // What the user has set or picked since is for the next task, or the next message.
  const { projectDraft, editMode } = appStore.getState();
  if (projectDraft === message.projectDraft) dispatch(projectDraftActions.clearProjectDraft());
  if (editMode.clickedNode === pickedElement) dispatch(editModeActions.setClickedNode(null));
  screen.onMessageSent(sent.chat_id);

  if (shownId === chatId || !wasShown) return;
  if (isQuickInput())
    void dispatch(initChatMessageHistory({ chat_id: sent.chat_id, needSelected: true, isReload: true }));
  else screen.navigate(`/chat?id=${sent.chat_id}`);
}

function keepFolder(message: Outgoing, request: SendMessageRequest, sent: SentMessage, wasShown: boolean): void {
  const { chat_id: chatId, workspace_dir: workspaceDir } = sent;
  const { dispatch } = appStore;
  if (!message.chatId) {
    if (request.workspace_dir) rememberNamedFolder(chatId, request.workspace_dir);
    const { userSelectedWorkspaceDir } = appStore.getState().desktop;
    // It was for this chat only, unless the user has picked another one since.
    if (userSelectedWorkspaceDir === message.pickedFolder) {
      dispatch(desktopActions.setUserSelectedWorkspaceDir(undefined));
    }
  }
  if (!workspaceDir) return;
  dispatch(desktopActions.setWorkspaceDirMap({ chatId, workspaceDir }));
  if (wasShown) dispatch(desktopActions.setWorkspaceDir(workspaceDir));
}
