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
  readonly calls: Set<(isAllowed: boolean) => void>;
}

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
async function grant({ chatId, unauthCmds = [], unauthPaths = [] }: Question & { chatId: number }, always: boolean) {
  const whose = always ? {} : { chatId };
  if (unauthCmds.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'commands', add: unauthCmds });
  if (unauthPaths.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'files', add: unauthPaths });
}

/** Whether the answer to an open question settles another one as well. */
function settles(open: Question, other: Question): boolean {
  if (open.isOnlyForNow || other.isOnlyForNow) return open.command === other.command && open.content === other.content;
  const { unauthCmds = [], unauthPaths = [] } = open;
  return (
    (other.unauthCmds ?? []).every((command) => unauthCmds.includes(command)) &&
    (other.unauthPaths ?? []).every((path) => unauthPaths.some((folder) => `${path}/`.startsWith(`${folder}/`)))
  );
}

/** The questions of this page: one for each chat at most, on screen while its chat is. */
class PermissionManager {
  readonly #questions = new Map<number, OpenQuestion>();
  #shown: OpenQuestion | undefined;
  #lastId = 0;

  constructor() {
    // What the run would have done with the answer must not happen after it.
    onRunEnd((chatId) => this.#answer(this.#questions.get(chatId), false));
  }

  /**
   * Answers whether the user allows it. A call that needs nothing beyond what its chat asks for already waits for the
   * same answer; one that needs something else takes the place of the open question, which counts as refused.
   */
  async requestPermission(request: PermissionRequest): Promise<boolean> {
    const { chatId, toolCallId, eventId = '' } = request;
    const claim = toolCallId ?? eventId;
    if (isClaimedElsewhere(claim)) return false;
    const waiting = extendWaiting(request);
    const open = this.#questions.get(chatId);
    const question = open && settles(open.info, request) ? open : this.#ask(request);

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
    const question = [...this.#questions.values()].find(({ info }) => info.requestId === requestId);
    if (!question) return;
    this.#remove(question);
    if (isAllowed) {
      try {
        await grant(question.info, always);
      } catch (error) {
        console.error('[PermissionManager] Failed to update whitelist:', error);
      }
    }
    this.#answer(question, isAllowed);
    if (isAllowed && always) await this.#recheckWithWhitelist();
  }

  #ask({ toolCallId: _call, eventId: _event, ...question }: PermissionRequest): OpenQuestion {
    const { chatId } = question;
    this.#answer(this.#questions.get(chatId), false);
    const open = { info: { ...question, requestId: ++this.#lastId }, calls: new Set<(isAllowed: boolean) => void>() };
    this.#questions.set(chatId, open);
    this.#tell();
    void notifyOfStatus(chatId, ChatStatus.WaitInput);
    return open;
  }

  /** Answers the questions of other chats that what was just allowed for all of them settles. */
  async #recheckWithWhitelist(): Promise<void> {
    try {
      const { commandAllowList = [], filePermissionList = [] } = await desktopAPI.getDesktopConfig();
      const covers = (list: readonly string[], entries: readonly string[]) => {
        const known = new Set(list.map((entry) => entry.toLowerCase()));
        return entries.every((entry) => known.has(entry.toLowerCase()));
      };
      const words = commandAllowList.filter((entry) => !/\s/.test(entry));
      for (const question of this.#questions.values()) {
        const { unauthCmds = [], unauthPaths = [], isOnlyForNow } = question.info;
        const isNamed = !isOnlyForNow && unauthCmds.length + unauthPaths.length > 0;
        if (isNamed && covers(words, unauthCmds) && covers(filePermissionList, unauthPaths)) {
          this.#answer(question, true);
        }
      }
    } catch (error) {
      console.error('[PermissionManager] Failed to recheck with whitelist:', error);
    }
  }

  #answer(question: OpenQuestion | undefined, isAllowed: boolean): void {
    if (!question) return;
    this.#remove(question);
    for (const answer of question.calls) answer(isAllowed);
  }

  #remove(question: OpenQuestion): void {
    const { chatId } = question.info;
    if (this.#questions.get(chatId) !== question) return;
    this.#questions.delete(chatId);
    this.#tell();
  }

  /** While a question is open, other places of the application mark its task, and it shows when its chat does. */
  #tell(): void {
    const { chatHistoryMap } = appStore.getState().history;
    // Of a new chat there may be only its status yet.
    const roots = [...this.#questions.keys()].map((chat_id) => rootOf({ ...chatHistoryMap[chat_id], chat_id }));
    setWaitingChats(roots);
    this.#stopWatching?.();
    this.#stopWatching = this.#questions.size > 0 ? appStore.subscribe(this.#showCurrent) : undefined;
    this.#showCurrent();
  }
  #stopWatching: (() => void) | undefined;

  /** Runs with every change of the store while a question is open. */
  readonly #showCurrent = (): void => {
    const { history, expert } = appStore.getState();
    const trial = expert.isPreviewShown ? expert.previewChatId : null;
    const question = this.#questions.get(history.currentChatId ?? 0) ?? this.#questions.get(trial ?? 0);
    if (question === this.#shown) return;
    this.#shown = question;
    if (question) openDialog('permission', question.info);
    else closeDialog('permission');
  };
}

export const permissionManager = new PermissionManager();
