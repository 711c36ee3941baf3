import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog, openDialog } from '#pages/core/store/dialogs.ts';
import { isClaimedElsewhere, onClaimedElsewhere } from '../claim.ts';
import type { CmdPermissionModalInfo, Question } from './question.ts';

const TIMEOUT_MS = 6 * 60 * 60 * 1000;

export interface PermissionRequest extends Question {
  readonly chatId: number;
  readonly toolCallId: string;
}

interface OpenRequest extends PermissionRequest {
  readonly info: CmdPermissionModalInfo;
  readonly answer: (isAllowed: boolean) => void;
}

/** The service waits longer for the result while the user is asked. */
async function extendWaiting({ chatId, toolCallId }: PermissionRequest): Promise<void> {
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
async function grant({ chatId, unauthCmds = [], unauthPaths = [] }: PermissionRequest, always: boolean): Promise<void> {
  const whose = always ? {} : { chatId };
  if (unauthCmds.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'commands', add: unauthCmds });
  if (unauthPaths.length > 0) await desktopAPI.changePermissions({ ...whose, list: 'files', add: unauthPaths });
}

/** The questions of this page: one for each chat at most, on screen while its chat is. */
class PermissionManager {
  readonly #requests = new Map<number, OpenRequest>();
  #shown: OpenRequest | undefined;
  #lastId = 0;

  /** Answers whether the user allows it; a newer question of the same chat refuses the older one. */
  async requestPermission(request: PermissionRequest): Promise<boolean> {
    const { toolCallId, ...question } = request;
    const { chatId } = question;
    if (isClaimedElsewhere(toolCallId)) return false;
    this.#close(this.#requests.get(chatId), false);
    const waiting = extendWaiting(request);

    const { promise, resolve: answer } = Promise.withResolvers<boolean>();
    const info = { ...question, requestId: ++this.#lastId };
    const open: OpenRequest = { ...request, info, answer };
    this.#requests.set(chatId, open);
    const refuse = () => this.#close(open, false);
    const timer = setTimeout(refuse, TIMEOUT_MS);
    const stopListening = onClaimedElsewhere(toolCallId, refuse);
    const unsubscribe = appStore.subscribe(this.#showCurrent);
    this.#showCurrent();

    const isAllowed = await promise;
    clearTimeout(timer);
    stopListening();
    unsubscribe();
    // The result must not overtake the notice that there will be one.
    await waiting;
    return isAllowed;
  }

  /** The user's answer to one question; it says nothing about any that came later. */
  async resolvePermission(requestId: number, isAllowed: boolean, always = false): Promise<void> {
    const request = [...this.#requests.values()].find(({ info }) => info.requestId === requestId);
    if (!request) return;
    this.#remove(request);
    if (isAllowed) {
      try {
        await grant(request, always);
      } catch (error) {
        console.error('[PermissionManager] Failed to update whitelist:', error);
      }
    }
    request.answer(isAllowed);
    if (isAllowed && always) await this.#recheckWithWhitelist();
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
      for (const request of this.#requests.values()) {
        const { unauthCmds = [], unauthPaths = [], isOnlyForNow } = request;
        const isNamed = !isOnlyForNow && unauthCmds.length + unauthPaths.length > 0;
        if (isNamed && covers(words, unauthCmds) && covers(filePermissionList, unauthPaths)) this.#close(request, true);
      }
    } catch (error) {
      console.error('[PermissionManager] Failed to recheck with whitelist:', error);
    }
  }

  #close(request: OpenRequest | undefined, isAllowed: boolean): void {
    if (!request) return;
    this.#remove(request);
    request.answer(isAllowed);
  }

  #remove(request: OpenRequest): void {
    if (this.#requests.get(request.chatId) === request) this.#requests.delete(request.chatId);
    this.#showCurrent();
  }

  /** Runs with every change of the store while a question is open. */
  readonly #showCurrent = (): void => {
    const request = this.#requests.get(appStore.getState().history.currentChatId ?? 0);
    if (request === this.#shown) return;
    this.#shown = request;
    if (request) openDialog('permission', request.info);
    else closeDialog('permission');
  };
}

export const permissionManager = new PermissionManager();
