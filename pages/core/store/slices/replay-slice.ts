import { createSlice } from '@reduxjs/toolkit';
import type { ReplayState } from '../state.ts';

const initialState: ReplayState = { isReplayMode: false, isAutoReplay: false };

/** This client never replays: the state stays as it starts. */
export const replaySlice = createSlice({ name: 'replay', initialState, reducers: {} });
