import { createSlice } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';

export const InputMode = { UNABLE: 'unable', CAN_SEND: 'canSend', REPLYING: 'replying' } as const;
export type InputMode = (typeof InputMode)[keyof typeof InputMode];

export interface InputState {
  inputMode: InputMode;
  softKeyboardOpen: boolean;
  /** The message list scrolls it into view. */
  latestUserMessageId: number | null;
}

const initialState: InputState = {
  inputMode: InputMode.CAN_SEND,
  softKeyboardOpen: false,
  latestUserMessageId: null,
};
const set = setFieldOf<InputState>();

/** What the composer knows of itself; in the store it is called `input`. */
export const layoutSlice = createSlice({
  name: 'layout',
  initialState,
  reducers: {
    setSoftKeyboardOpen: set('softKeyboardOpen'),
    setLatestUserMessageId: set('latestUserMessageId'),
  },
  extraReducers: (builder) => {
    builder.addCase(leaveTask, (state) => {
      state.latestUserMessageId = null;
    });
  },
});
export const layoutActions = layoutSlice.actions;
