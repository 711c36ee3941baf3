import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { ChatType, StorageType } from '#contract/records/chat.ts';
import type { SearchItem } from '#contract/records/message.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';

/** Tabs of the panel beside the chat. */
export const StudioTab = {
  default: 'default',
  selected: 'selected',
  file: 'file',
  files: 'files',
  workspace: 'workspace',
  htmlViewer: 'htmlViewer',
  searcSourceList: 'searcSourceList',
  browserView: 'browserView',
  previewFile: 'previewFile',
} as const;
export type StudioTab = (typeof StudioTab)[keyof typeof StudioTab];

/** The tabs that a chat of each type starts with. */
export const DEFAULT_STUDIO_TABS = {
  [ChatType.Chat]: [StudioTab.default],
  [ChatType.Agent]: [StudioTab.default, StudioTab.workspace],
} as const;

/** The panel beside the chat. */
export interface StudioState {
  isStudioOpen: boolean;
  /** The panel opens by itself once for each opening of a chat; whoever closes it is left in peace. */
  mayOpenItself: boolean;
  /** In the narrow layout the panel covers the chat: there only the user opens it. */
  isMobileStudioZoom: boolean;
  studioTabs: StudioTab[];
  studioSelectedKey?: StudioTab;
  /** Percent of the content area. */
  layout: { studioContainerWidth: number };
  previewFile?: PreviewFile;
  htmlViewer: HtmlViewerState;
  searcSourceList: SearchItem[];
  codeHighlight?: CodeHighlight;
  delivery?: Delivery;
  deliverAssetsMatchedWebsiteIds: number[];
}

export interface PreviewFile {
  file_name?: string;
  file_url?: string;
  file_path?: string;
  file_text?: string;
}

export interface HtmlViewerState {
  msg_id?: number;
  /** Which HTML block of the message. */
  idx?: number;
  /** The viewer may open itself for the next HTML answer. */
  autoplay?: boolean;
}

/** A workspace file to open, at a line if one is named. */
export interface CodeHighlight {
  chatId?: number;
  filePath: string;
  lineNumber?: number;
  matchText?: string;
}

/** Files of one kind that the agent delivered together, and the one that is shown. */
export interface Delivery {
  deliverAssetsFileType: 'image' | 'video' | 'music' | 'text' | 'web';
  /** Paths in the workspace, or addresses of the web. */
  fileList: string[];
  filePath: string;
}

/** Percent of the content area. */
export const DEFAULT_STUDIO_WIDTH = 40;
const BROWSER_STUDIO_WIDTH = 60;
const FULL_STUDIO_WIDTH = 100;

const initialState: StudioState = {
  isStudioOpen: false,
  mayOpenItself: true,
  isMobileStudioZoom: false,
  studioTabs: [...DEFAULT_STUDIO_TABS[ChatType.Agent]],
  studioSelectedKey: StudioTab.default,
  layout: { studioContainerWidth: DEFAULT_STUDIO_WIDTH },
  htmlViewer: { autoplay: true },
  searcSourceList: [],
  deliverAssetsMatchedWebsiteIds: [],
};

const set = setFieldOf<StudioState>();

function selectTab(state: StudioState, tab: StudioTab): void {
  if (!state.studioTabs.includes(tab)) state.studioTabs.push(tab);
  state.studioSelectedKey = tab;
}

function setStudioOpen(state: StudioState, { payload: isOpen }: PayloadAction<boolean>): void {
  state.isStudioOpen = isOpen;
  state.isMobileStudioZoom = isOpen;
}

function openFullWidth(state: StudioState, tab: StudioTab): void {
  selectTab(state, tab);
  state.isMobileStudioZoom = true;
  state.isStudioOpen = true;
}

/** Where the panel needs the room, the `global` slice folds the sidebar. */
export const studioSlice = createSlice({
  name: 'studio',
  initialState,
  reducers: {
    /** The user wants to see it, or no longer. */
    setStudioOpen,
    /** There is something to see: a panel that is open already stays as it is. */
    openByItself(state) {
      if (state.mayOpenItself && !state.isStudioOpen) {
        state.isStudioOpen = true;
        selectTab(state, StudioTab.default);
      }
      state.mayOpenItself = false;
    },
    /** A panel that had the whole width for one page comes back with its usual one. */
    closeStudio(state) {
      state.isStudioOpen = false;
      state.mayOpenItself = false;
      state.isMobileStudioZoom = false;
      if (state.layout.studioContainerWidth === FULL_STUDIO_WIDTH)
        state.layout.studioContainerWidth = DEFAULT_STUDIO_WIDTH;
    },
    setIsMobileStudioZoom: set('isMobileStudioZoom'),
    setStudioTabs: set('studioTabs'),
    setStudioSelectedKey(state, { payload: tab }: PayloadAction<StudioTab>) {
      selectTab(state, tab);
      if (tab === StudioTab.browserView) state.layout.studioContainerWidth = BROWSER_STUDIO_WIDTH;
    },
    resetStudioTabs(state, { payload: storageType }: PayloadAction<StorageType | undefined>) {
      const filesTab = storageType === StorageType.Nas ? StudioTab.files : StudioTab.workspace;
      state.studioTabs = [StudioTab.default, filesTab];
      state.studioSelectedKey = StudioTab.default;
    },
    setLayout(state, { payload }: PayloadAction<Partial<StudioState['layout']>>) {
      Object.assign(state.layout, payload);
    },
    /** Without a file, or with half of one, its tab closes. */
    setPreviewFile(state, { payload: file }: PayloadAction<PreviewFile | undefined>) {
      state.isStudioOpen = true;
      if (file?.file_name && file.file_url) {
        state.previewFile = file;
        openFullWidth(state, StudioTab.file);
        return;
      }
      delete state.previewFile;
      state.studioTabs = state.studioTabs.filter((tab) => tab !== StudioTab.file);
      state.studioSelectedKey = state.studioTabs.at(-1);
    },
    setHtmlViewer(state, { payload }: PayloadAction<Pick<HtmlViewerState, 'msg_id' | 'idx'>>) {
      state.htmlViewer.msg_id = payload.msg_id;
      state.htmlViewer.idx = payload.idx;
      openFullWidth(state, StudioTab.htmlViewer);
      state.layout.studioContainerWidth = FULL_STUDIO_WIDTH;
    },
    /** The agent has begun a page. A panel that is closed, or shows something else, stays as it is. */
    setHtmlViewerOpen(state) {
      if (!state.studioTabs.includes(StudioTab.htmlViewer)) state.studioTabs.push(StudioTab.htmlViewer);
      if (state.studioSelectedKey === StudioTab.default) state.studioSelectedKey = StudioTab.htmlViewer;
      state.isStudioOpen ||= state.mayOpenItself;
      state.mayOpenItself = false;
      state.htmlViewer.autoplay = false;
    },
    resetHtmlViewer(state) {
      state.htmlViewer = { autoplay: true };
    },
    setSearcSourceList(state, { payload }: PayloadAction<SearchItem[]>) {
      state.searcSourceList = payload;
      openFullWidth(state, StudioTab.searcSourceList);
    },
    setCodeHighlight: set('codeHighlight'),
    openWorkspaceFile(state, { payload: file }: PayloadAction<CodeHighlight>) {
      state.codeHighlight = file;
      openFullWidth(state, StudioTab.files);
      state.layout.studioContainerWidth = FULL_STUDIO_WIDTH;
    },
    showDelivery(state, { payload: delivery }: PayloadAction<Delivery>) {
      state.delivery = delivery;
      openFullWidth(state, StudioTab.previewFile);
      state.layout.studioContainerWidth = FULL_STUDIO_WIDTH;
    },
    clearCodeHighlight(state) {
      delete state.codeHighlight;
    },
    setDeliverAssetsMatchedWebsites(state, { payload }: PayloadAction<number[]>) {
      state.deliverAssetsMatchedWebsiteIds = [...new Set([...state.deliverAssetsMatchedWebsiteIds, ...payload])];
    },
  },
  extraReducers: (builder) => {
    builder.addCase(leaveTask, () => ({
      ...initialState,
      studioTabs: [StudioTab.default, StudioTab.files],
      // The viewer opens itself for answers that come, not for those of a task that is opened again.
      htmlViewer: {},
    }));
  },
});
export const studioActions = studioSlice.actions;
