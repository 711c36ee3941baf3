import { createSlice } from '@reduxjs/toolkit';
import { setFieldOf } from '../set-field.ts';

/** What is being done with the open slide deck. */
export interface SlidesState {
  pptExportLoading: boolean;
  pptExportPdfLoading: boolean;
  pptSaveLoading: boolean;
  pptSavedWebsiteId: number | null;
}

const initialState: SlidesState = {
  pptExportLoading: false,
  pptExportPdfLoading: false,
  pptSaveLoading: false,
  pptSavedWebsiteId: null,
};
const set = setFieldOf<SlidesState>();

export const slidesSlice = createSlice({
  name: 'slides',
  initialState,
  reducers: {
    setPptExportLoading: set('pptExportLoading'),
    setPptExportPdfLoading: set('pptExportPdfLoading'),
    setPptSaveLoading: set('pptSaveLoading'),
    setPptSavedWebsiteId: set('pptSavedWebsiteId'),
  },
});
export const slidesActions = slidesSlice.actions;
