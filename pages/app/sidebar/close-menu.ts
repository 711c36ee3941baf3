import type { AppDispatch } from '#pages/core/store/app-store.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** In the narrow layout the sidebar lies over the page, and goes as soon as something was chosen in it. */
export const closeMenu =
  () =>
  (dispatch: AppDispatch, getState: () => AppState): void => {
    if (getState().global.isMobile) dispatch(globalActions.setMenuCollapsed(true));
  };
