import { ChatStatus } from '#contract/records/chat.ts';
import { onCallEnd } from '#pages/chat/events/call-end.ts';
import { onRunEnd } from '#pages/chat/events/run-end.ts';
import { notifyOfStatus } from '#pages/chat/events/status-effects.ts';
import { rootOf } from '#pages/chat/tasks/task-families.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog, openDialog } from '#pages/core/store/dialogs.ts';
import { setWaitingChats } from '#pages/core/waiting-chats.ts';
import { isClaimedElsewhere, onClaimedElsewhere } from '../claim.ts';
import type { CmdPermissionModalInfo, Question } from './question.ts';

const TIMEOUT_MS = 6 * 60 * 60 * 1000;

export interface PermissionRequest extends Question {
  readonly chatId: number;
  /** The call that waits; the service waits longer for its result meanwhile. */
  readonly toolCallId?: string;
  /** In its place, for the transfer of files, which has no such result. */
  readonly eventId?: string;
}

/** A question on its way to an answer, and the calls that wait for it. */
interface OpenQuestion {
  readonly info: CmdPermissionModalInfo;
  readonly isOpen: IsOpen;
  readonly calls: Set<(isAllowed: boolean) => void>;
}

/** Whether a question still has to be asked, after all that the user has allowed meanwhile. */
type IsOpen = () => Promise<boolean>;

/** The service waits longer for the result while the user is asked. */
async function extendWaiting({ chatId, toolCallId }: PermissionRequest): Promise<void> {
  if (!toolCallId) return;
  try {
    await chatApi.reportToolResult({
      chat_id: String(chatId),
      tool_call_id: toolCallId,
      tool_result: { message: '', is_error: false, non_fatal_error: false },
      extend_waiting: true,
    });
  } catch (error) {
    console.error('[PermissionManager] Failed to extend waiting time:', error);
  }
}

/** Stores what the user allows: for all chats, or for the one that asked. */
async function grant(question: CmdPermissionModalInfo, always: boolean) {
  const { chatId, unauthCmds = [], onceCmds, unauthPaths = [] } = question;
  const whose = always ? {} : { chatId };
  const isExact = !always && onceCmds !== undefined;
  const commands = isExact ? onceCmds : unauthCmds;
  // That command may reach there, and nothing else.
  const folders = isExact ? [] : unauthPaths;
  if (commands.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'commands', add: commands });
  if (folders.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'files', add: folders });
}

/** Whether two questions of a chat read the same, so that nobody would give them different answers. */
const isSame = (one: Question & { chatId: number }, other: Question & { chatId: number }): boolean =>
  (['chatId', 'content', 'command', 'folder', 'paths'] as const).every(
    (field) => String(one[field]) === String(other[field]),
  );

/**
 * The questions of this page. Those of one chat stand in line, and the first is on screen while its chat is, or another
 * session of the same task: nobody would come to look for it there.
 */
class PermissionManager {
  #questions: readonly OpenQuestion[] = [];
  #shown: OpenQuestion | undefined;
  /** An answer may settle the next questions as well. Until that is known, the answered one stays on screen. */
  #isSettling = false;
  #lastId = 0;

  constructor() {
    // What the run would have done with the answer must not happen after it.
    onRunEnd((chatId) => {
      for (const question of this.#questions) if (question.info.chatId === chatId) this.#answer(question, false);
    });
  }

  /** Answers whether the user allows it. */
  async requestPermission(request: PermissionRequest, isOpen: IsOpen): Promise<boolean> {
    const { toolCallId, eventId = '' } = request;
    const claim = toolCallId ?? eventId;
    if (isClaimedElsewhere(claim)) return false;
    const waiting = extendWaiting(request);
    const question = this.#questions.find(({ info }) => isSame(info, request)) ?? this.#ask(request, isOpen);

    const { promise, resolve: answer } = Promise.withResolvers<boolean>();
    question.calls.add(answer);
    const leave = () => {
      question.calls.delete(answer);
      answer(false);
      if (question.calls.size === 0) this.#answer(question, false);
    };
    const timer = setTimeout(leave, TIMEOUT_MS);
    const stopListening = [
      onClaimedElsewhere(claim, leave),
      onCallEnd((callId) => {
        if (callId === toolCallId) leave();
      }),
    ];
    const isAllowed = await promise;
    clearTimeout(timer);
    for (const stop of stopListening) stop();
    // The result must not overtake the notice that there will be one.
    await waiting;
    return isAllowed;
  }

  /** The user's answer to one question; it says nothing about any that came later. */
  async resolvePermission(requestId: number, isAllowed: boolean, always = false): Promise<void> {
    const question = this.#questions.find(({ info }) => info.requestId === requestId);
    if (!question) return;
    if (!isAllowed) {
      this.#answer(question, false);
      return;
    }
    this.#isSettling = this.#questions.length > 1;
    this.#remove(question);
    try {
      await grant(question.info, always);
    } catch (error) {
      console.error('[PermissionManager] Failed to update whitelist:', error);
    }
    for (const answer of question.calls) answer(true);
    await this.#recheckWithWhitelist();
    this.#isSettling = false;
    this.#showCurrent();
  }

  #ask({ toolCallId: _call, eventId: _event, ...question }: PermissionRequest, isOpen: IsOpen): OpenQuestion {
    const { chatId } = question;
    const isFirst = !this.#questions.some(({ info }) => info.chatId === chatId);
    const info = { ...question, requestId: ++this.#lastId };
    const open: OpenQuestion = { info, isOpen, calls: new Set() };
    this.#questions = [...this.#questions, open];
    this.#tell();
    if (isFirst) void notifyOfStatus(chatId, ChatStatus.WaitInput);
    return open;
  }

  /** Answers the questions that need not be asked any more after what was just allowed. */
  async #recheckWithWhitelist(): Promise<void> {
    for (const question of this.#questions) {
      try {
        if (!(await question.isOpen())) this.#answer(question, true);
      } catch (error) {
        console.error('[PermissionManager] Failed to recheck with whitelist:', error);
      }
    }
  }

  #answer(question: OpenQuestion, isAllowed: boolean): void {
    this.#remove(question);
    for (const answer of question.calls) answer(isAllowed);
  }

  #remove(question: OpenQuestion): void {
    if (!this.#questions.includes(question)) return;
    this.#questions = this.#questions.filter((other) => other !== question);
    this.#tell();
  }

  /** While a question is open, other places of the application mark its task, and it shows when its chat does. */
  #tell(): void {
    const { chatHistoryMap } = appStore.getState().history;
    // The record of a new chat may hold only its status yet.
    const roots = this.#questions.map(({ info: { chatId: chat_id } }) =>
      rootOf({ ...chatHistoryMap[chat_id], chat_id }),
    );
    setWaitingChats('permission', [...new Set(roots)]);
    this.#stopWatching?.();
    this.#stopWatching = this.#questions.length > 0 ? appStore.subscribe(this.#showCurrent) : undefined;
    this.#showCurrent();
  }
  #stopWatching: (() => void) | undefined;

  /** Runs with every change of the store while a question is open. */
  readonly #showCurrent = (): void => {
    if (this.#isSettling) return;
    const { history, expert, dialogs, user } = appStore.getState();
    const trial = expert.isPreviewShown ? expert.previewChatId : null;
    const firstOf = (chat: number | null | undefined) => this.#questions.find(({ info }) => info.chatId === chat);
    const sessions = history.currentChatTabList;
    const beside = sessions.find(({ chat_id: id }) => id !== history.currentChatId && firstOf(id));
    const question = firstOf(history.currentChatId) ?? firstOf(trial) ?? firstOf(beside?.chat_id);
    if (question === this.#shown) {
      // Only the notice that the prompt could not be loaded closes without an answer, or everything at the sign-out.
      if (question && !dialogs.permission && user.isLogin) this.#answer(question, false);
      return;
    }
    this.#shown = question;
    const { info } = question ?? {};
    const session = info?.chatId === beside?.chat_id ? beside?.chat_title : undefined;
    if (info) openDialog('permission', session ? { ...info, title: `${session} – ${info.title}` } : info);
    else closeDialog('permission');
  };
}

export const permissionManager = new PermissionManager();
