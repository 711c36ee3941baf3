import { combineReducers, configureStore, type Reducer } from '@reduxjs/toolkit';
import { type AppStore, appStore, keepStore } from './app-store.ts';
import { dialogsSlice } from './dialogs.ts';
import { keepSession } from './keep-session.ts';
import { desktopSlice } from './slices/desktop-slice.ts';
import { editModeSlice } from './slices/edit-mode-slice.ts';
import { expertSlice } from './slices/expert-slice.ts';
import { globalSlice } from './slices/global-slice.ts';
import { layoutSlice } from './slices/layout-slice.ts';
import { mcpSlice } from './slices/mcp-slice.ts';
import { modelsSlice } from './slices/models-slice.ts';
import { projectDraftSlice } from './slices/project-draft-slice.ts';
import { slidesSlice } from './slices/slides-slice.ts';
import { studioSlice } from './slices/studio-slice.ts';
import { subAgentReducer } from './slices/sub-agent-slice.ts';
import { uploadSlice } from './slices/upload-slice.ts';
import { userSlice } from './slices/user-slice.ts';
import { workspaceSlice } from './slices/workspace-slice.ts';
import type { AppState, SuppliedSlice } from './state.ts';

type Reducers = { [Key in keyof AppState]: Reducer<AppState[Key]> };
/** The reducers of higher floors. */
export type SuppliedReducers = Pick<Reducers, SuppliedSlice>;
export type Seed = { readonly [Key in keyof AppState]?: Partial<AppState[Key]> };

/** Builds the page's store at the first call; every later call gives that same one. */
export function makeStore(supplied: SuppliedReducers, seed: Seed = {}): AppStore {
  return appStore ?? keepStore(buildStore(supplied, seed));
}

export function buildStore({ history, stream, browser }: SuppliedReducers, seed: Seed = {}): AppStore {
  const reducers: Reducers = {
    user: userSlice.reducer,
    global: globalSlice.reducer,
    dialogs: dialogsSlice.reducer,
    studio: studioSlice.reducer,
    slides: slidesSlice.reducer,
    upload: uploadSlice.reducer,
    history,
    input: layoutSlice.reducer,
    editMode: editModeSlice.reducer,
    desktop: desktopSlice.reducer,
    workspace: workspaceSlice.reducer,
    stream,
    subAgent: subAgentReducer,
    mcp: mcpSlice.reducer,
    models: modelsSlice.reducer,
    browser,
    expert: expertSlice.reducer,
    projectDraft: projectDraftSlice.reducer,
  };
  const preloadedState = Object.fromEntries(
    Object.entries(seed).map(([key, fields]) => {
      const initial = reducers[key as keyof AppState](undefined, { type: '@@INIT' });
      return [key, { ...initial, ...fields }];
    }),
  ) as Partial<AppState>;

  return configureStore({
    reducer: combineReducers(reducers),
    preloadedState,
    // Requests for dialogs carry callbacks, and uploads their files; the state is frozen, which needs no check.
    middleware: (standard) => standard({ serializableCheck: false, immutableCheck: false }).concat(keepSession),
    devTools: __BUILD_ENV__ !== 'prod',
  });
}
