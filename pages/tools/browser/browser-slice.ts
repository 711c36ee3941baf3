import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { BrowserViewState } from '#contract/bridge/browser.ts';
import { setFieldOf } from '#pages/core/store/set-field.ts';

/** The agent's browser of the open chat, as this page knows it. */
export interface BrowserState {
  viewState: BrowserViewState;
  /** Of several pages that show the chat, one has its browser. */
  isHeldHere: boolean;
  /** The view is there: the agent's calls may begin. */
  isBrowserViewReady: boolean;
}

const initialState: BrowserState = {
  viewState: {
    isCreated: false,
    isLoading: false,
    url: '',
    title: '',
    canGoBack: false,
    canGoForward: false,
    isFilledIn: false,
  },
  isHeldHere: false,
  isBrowserViewReady: false,
};

const set = setFieldOf<BrowserState>();

export const browserSlice = createSlice({
  name: 'browser',
  initialState,
  reducers: {
    setHeldHere: set('isHeldHere'),
    setBrowserViewReady: set('isBrowserViewReady'),
    updateViewState(state, { payload }: PayloadAction<Partial<BrowserViewState>>) {
      Object.assign(state.viewState, payload);
    },
    /** The chat was left, and its browser with it. */
    resetBrowser: () => initialState,
  },
});
export const browserActions = browserSlice.actions;
export const browserReducer = browserSlice.reducer;
