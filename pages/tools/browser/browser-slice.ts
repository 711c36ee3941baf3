import { createSlice } from '@reduxjs/toolkit';
import type { BrowserViewState } from '#contract/bridge/browser.ts';

/** The agent's browser as this page knows it. */
export interface BrowserState {
  viewState: Partial<BrowserViewState>;
  isBrowserViewReady: boolean;
  executingToolCallId: string | null;
  executionStatus: 'executing' | 'completed' | null;
  pendingResumeUrl: string | null;
}

const initialState: BrowserState = {
  viewState: { isCreated: false, isLoading: false, url: '', title: '', canGoBack: false, canGoForward: false },
  isBrowserViewReady: false,
  executingToolCallId: null,
  executionStatus: null,
  pendingResumeUrl: null,
};

export const browserSlice = createSlice({ name: 'browser', initialState, reducers: {} });
export const browserReducer = browserSlice.reducer;
