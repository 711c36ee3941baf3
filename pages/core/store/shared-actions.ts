import { createAction } from '@reduxjs/toolkit';
import type { ServiceChat } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';

/**
 * The open task is left: for the chat of this id, which is about to be shown, or for a page without one. Each slice
 * forgets what belonged to it.
 */
export const leaveTask = createAction<number | undefined>('task/leave');

/** The page goes on in another workspace. */
export const leaveWorkspace = createAction('workspace/leave');

// Actions for those who may not import the slice that answers to them: it lies above, or would import them in turn.

/** A chat became the open one; the composer's choices become its own. */
export const setCurrentChat = createAction<ServiceChat & { messages?: ChatMessage[] }>('history/setCurrentChat');
/** The page shows another chat, or none. */
export const setCurrentChatId = createAction<number | null | undefined>('history/setCurrentChatId');
export const resetHistory = createAction('history/resetHistory');

/** `keepSession` gives the ids under which the page goes on. */
export const logout = createAction<{ userID: string; realUserID: string } | undefined>('user/logout');
