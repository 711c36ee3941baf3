import { createSlice } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';

/** What is being done with the open slide deck. */
export interface SlidesState {
  pptExportLoading: boolean;
  pptExportPdfLoading: boolean;
}

const initialState: SlidesState = {
  pptExportLoading: false,
  pptExportPdfLoading: false,
};
const set = setFieldOf<SlidesState>();

export const slidesSlice = createSlice({
  name: 'slides',
  initialState,
  reducers: {
    setPptExportLoading: set('pptExportLoading'),
    setPptExportPdfLoading: set('pptExportPdfLoading'),
  },
});
export const slidesActions = slidesSlice.actions;
