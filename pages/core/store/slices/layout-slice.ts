import { createSlice } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';

export interface InputState {
  /** The message list scrolls it into view. */
  latestUserMessageId: number | null;
}

const initialState: InputState = { latestUserMessageId: null };
const set = setFieldOf<InputState>();

/** What the composer knows of itself; in the store it is called `input`. */
export const layoutSlice = createSlice({
  name: 'layout',
  initialState,
  reducers: {
    setLatestUserMessageId: set('latestUserMessageId'),
  },
  extraReducers: (builder) => {
    builder.addCase(leaveTask, (state) => {
      state.latestUserMessageId = null;
    });
  },
});
export const layoutActions = layoutSlice.actions;
