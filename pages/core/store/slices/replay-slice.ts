import { createSlice } from '@reduxjs/toolkit';
import type { ChatMessage } from '#contract/records/message.ts';

export interface ReplayState {
  isReplayMode: boolean;
  isAutoReplay: boolean;
  currentReplayMessage?: ChatMessage;
}

const initialState: ReplayState = { isReplayMode: false, isAutoReplay: false };

/** This client never replays: the state stays as it starts. */
export const replaySlice = createSlice({ name: 'replay', initialState, reducers: {} });
