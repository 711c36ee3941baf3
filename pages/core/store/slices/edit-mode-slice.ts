import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';
import { studioActions, StudioTab } from './studio-slice.ts';

/** Changing a website in the studio panel. */
export interface EditModeState {
  webEditModeOpen: boolean;
  clickedNode: PickedElement | null;
}

const initialState: EditModeState = { webEditModeOpen: false, clickedNode: null };
const set = setFieldOf<EditModeState>();

export const editModeSlice = createSlice({
  name: 'editMode',
  initialState,
  reducers: {
    setWebEditModeOpen(state, { payload: isOpen }: PayloadAction<boolean>) {
      state.webEditModeOpen = isOpen;
      if (!isOpen) state.clickedNode = null;
    },
    setClickedNode: set('clickedNode'),
  },
  extraReducers: (builder) => {
    builder
      .addCase(leaveTask, () => initialState)
      // Out of sight nothing can be picked; what was picked stays with the message.
      .addCase(studioActions.closeStudio, (state) => ({ ...state, webEditModeOpen: false }))
      // The website stands in the first tab.
      .addCase(studioActions.setStudioSelectedKey, (state, { payload: tab }) =>
        state.webEditModeOpen && tab !== StudioTab.default
          ? { ...state, webEditModeOpen: false, clickedNode: null }
          : state,
      );
  },
});
export const editModeActions = editModeSlice.actions;
