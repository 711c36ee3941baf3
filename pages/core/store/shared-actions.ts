import { createAction } from '@reduxjs/toolkit';
import type { ServiceChat } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';

// Actions of the slices that higher floors supply, for the slices and functions here that send or follow them.

/** A chat became the open one; the composer's choices become its own. */
export const setCurrentChat = createAction<ServiceChat & { messages?: ChatMessage[] }>('history/setCurrentChat');
/** The page shows another chat, or none. */
export const setCurrentChatId = createAction<number | null | undefined>('history/setCurrentChatId');
export const resetHistory = createAction('history/resetHistory');
