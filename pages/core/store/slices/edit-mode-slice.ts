import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';
import type { EditModeState } from '../state.ts';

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
});
export const editModeActions = editModeSlice.actions;
