import { createSlice } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';
import { InputMode, type InputState } from '../state.ts';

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
});
export const layoutActions = layoutSlice.actions;
