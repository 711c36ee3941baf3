import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';

/** Edit modes of a website shown in the studio panel. */
export interface EditModeState {
  webEditModeOpen: boolean;
  codeEditModeOpen: boolean;
  clickedNode: PickedElement | null;
}

const initialState: EditModeState = { webEditModeOpen: false, codeEditModeOpen: false, clickedNode: null };
const set = setFieldOf<EditModeState>();

export const editModeSlice = createSlice({
  name: 'editMode',
  initialState,
  reducers: {
    setWebEditModeOpen(state, { payload: isOpen }: PayloadAction<boolean>) {
      state.webEditModeOpen = isOpen;
      if (!isOpen) state.clickedNode = null;
    },
    setCodeEditModeOpen: set('codeEditModeOpen'),
    setClickedNode: set('clickedNode'),
  },
  extraReducers: (builder) => {
    builder.addCase(leaveTask, () => initialState);
  },
});
export const editModeActions = editModeSlice.actions;
