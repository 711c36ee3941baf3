import { createSlice } from '@reduxjs/toolkit';
import type { BrowserState } from '#pages/core/store/state.ts';

const initialState: BrowserState = {
  viewState: { isCreated: false, isLoading: false, url: '', title: '', canGoBack: false, canGoForward: false },
  isBrowserViewReady: false,
  executingToolCallId: null,
  executionStatus: null,
  pendingResumeUrl: null,
};

export const browserSlice = createSlice({ name: 'browser', initialState, reducers: {} });
export const browserReducer = browserSlice.reducer;
