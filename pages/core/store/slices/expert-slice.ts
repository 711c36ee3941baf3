import { createSlice, original, type PayloadAction } from '@reduxjs/toolkit';
import type { ChatStatus, ServiceChat } from '#contract/records/chat.ts';
import { ExpertSortType, ExpertUsageMode } from '#contract/records/expert-codes.ts';
import type { Expert, ExpertInstanceData } from '#contract/records/expert.ts';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import type { ExpertFormData } from '#pages/experts/builder/draft-form.ts';
import { accepted, isAccepted } from '../../api/agent-operation.ts';
import { chatApi } from '../../api/chat.ts';
import { expertApi, type ExpertListRequest } from '../../api/experts.ts';
import { QUIETLY } from '../../api/quietly.ts';
import { createAppThunk } from '../app-thunk.ts';
import { inTurn } from '../draft-turns.ts';
import { setFieldOf } from '../set-field.ts';
import { leaveTask } from '../shared-actions.ts';
import { trackOperations } from '../track-operations.ts';
import { putBuilderMessage, takeStored } from './builder-messages.ts';

export const ExpertTab = { MyExperts: 'my_experts', ExpertStore: 'expert_store' } as const;
export type ExpertTab = (typeof ExpertTab)[keyof typeof ExpertTab];

export interface ExpertState {
  experts: Record<ExpertTab, Expert[]>;
  pagination: Record<ExpertTab, ExpertPagination>;
  activeTab: ExpertTab;
  sortType: ExpertSortType;
  /** Newest pin first. */
  pinnedExperts: Expert[];
  /** The last question for a page of a list: an answer to an earlier one is dropped. */
  listRequestId: string;

  // The expert that the chat being composed or shown is bound to.
  chatExpertIds: number[];
  chatExpertUsageMode: ExpertUsageMode;
  chatExpertInfo: { name?: string; icon_url?: string } | null;
  chatSupabaseConfig: Record<string, unknown> | null;

  // The two live chats of the expert builder.
  draftChatId: number | null;
  draftChat: ServiceChat | null;
  draftExpert: Expert | null;
  draftInstanceData: ExpertInstanceData | null;
  /** What the user has changed in the draft and the service doesn't have yet. It stands over the two above. */
  draftEdits: Partial<ExpertFormData>;
  /** The last attempt to save the draft has failed. */
  isDraftUnsaved: boolean;
  draftMessages: ChatMessage[];
  draftStreamMessages: Record<number, ChatMessageChunk>;
  draftChatStatus: ChatStatus | null;
  previewChatId: number | null;
  previewMessages: ChatMessage[];
  previewStreamMessages: Record<number, ChatMessageChunk>;
  previewChatStatus: ChatStatus | null;
  /** The user sees the trial chat, and can answer what it asks. */
  isPreviewShown: boolean;

  loading: Record<ExpertOperation | 'loadMore', boolean>;
  error: Partial<Record<ExpertOperation, unknown>>;
}

/** The draft as it was saved, and the edits that went into it. */
interface SavedDraft {
  readonly chat_id: number;
  readonly expert: Expert;
  readonly data: ExpertInstanceData;
  readonly edits: Partial<ExpertFormData>;
}

export interface ExpertPagination {
  nextToken?: string;
  hasMore: boolean;
}

export type ExpertOperation =
  | 'list'
  | 'copy'
  | 'delete'
  | 'pin'
  | 'createDraft'
  | 'pinnedList'
  | 'draftMessages'
  | 'draftExpert';

const initialState: ExpertState = {
  experts: { [ExpertTab.MyExperts]: [], [ExpertTab.ExpertStore]: [] },
  pagination: { [ExpertTab.MyExperts]: { hasMore: true }, [ExpertTab.ExpertStore]: { hasMore: true } },
  activeTab: ExpertTab.ExpertStore,
  sortType: ExpertSortType.ViewCount,
  pinnedExperts: [],
  listRequestId: '',

  chatExpertIds: [],
  chatExpertUsageMode: ExpertUsageMode.None,
  chatExpertInfo: null,
  chatSupabaseConfig: null,

  draftChatId: null,
  draftChat: null,
  draftExpert: null,
  draftInstanceData: null,
  draftEdits: {},
  isDraftUnsaved: false,
  draftMessages: [],
  draftStreamMessages: {},
  draftChatStatus: null,
  previewChatId: null,
  previewMessages: [],
  previewStreamMessages: {},
  previewChatStatus: null,
  isPreviewShown: false,

  loading: {
    list: false,
    loadMore: false,
    copy: false,
    delete: false,
    pin: false,
    createDraft: false,
    pinnedList: false,
    draftMessages: false,
    draftExpert: false,
  },
  error: {},
};

// The results are the service's answers with the request beside them; a refused one changes no state.

export const fetchExpertList = createAppThunk(
  'expert/fetchList',
  'Failed to fetch expert list',
  async ({ tabKey, ...request }: ExpertListRequest & { tabKey: ExpertTab }) => ({
    // The gallery says itself what did not load.
    ...(await expertApi.listExperts(request, QUIETLY)),
    tabKey,
  }),
);
export const copyExpert = createAppThunk('expert/copy', 'Failed to copy expert', (request: { expert_id: number }) =>
  expertApi.copyExpert(request),
);
export const deleteExpert = createAppThunk(
  'expert/delete',
  'Failed to delete expert',
  async (request: { expert_id: number }) => ({
    ...(await expertApi.deleteExpert(request)),
    deletedExpertId: request.expert_id,
  }),
);
export const pinExpert = createAppThunk(
  'expert/pin',
  'Failed to pin expert',
  async (request: { expert_id: number; is_pinned: boolean }) => ({
    ...(await expertApi.pinExpert(request)),
    expertId: request.expert_id,
    isPinned: request.is_pinned,
  }),
);
export const createExpertDraft = createAppThunk(
  'expert/createDraft',
  'Failed to create expert draft',
  (request: { expert_id?: number }) => expertApi.newExpertCreation(request),
);
export const fetchDraftMessages = createAppThunk(
  'expert/fetchDraftMessages',
  'Failed to fetch draft messages',
  async ({ chat_id }: { chat_id: number }, { getState }) => {
    const statusBefore = getState().expert.draftChatStatus;
    return { ...(await chatApi.getChatDetail({ chat_id }, QUIETLY)), statusBefore };
  },
);
export const fetchPreviewMessages = createAppThunk(
  'expert/fetchPreviewMessages',
  'Failed to fetch preview messages',
  async (request: { chat_id: number }, { getState }) => {
    const statusBefore = getState().expert.previewChatStatus;
    return { ...(await chatApi.getChatDetail(request, QUIETLY)), statusBefore };
  },
);
export const fetchDraftExpert = createAppThunk(
  'expert/fetchDraftExpert',
  'Failed to fetch draft expert',
  (request: { chat_id: number }) => inTurn(request.chat_id, () => expertApi.getExpertDraft(request, QUIETLY)),
);
export const fetchPinnedExperts = createAppThunk('expert/fetchPinnedList', 'Failed to fetch pinned experts', async () =>
  accepted(await expertApi.listPinnedExperts(undefined, QUIETLY)),
);

/** The records of one expert in the lists. */
function recordsOf({ experts }: ExpertState, id: number): Expert[] {
  return Object.values(experts)
    .flat()
    .filter((expert) => expert.id === id);
}

function removeExpert(state: ExpertState, id: number): void {
  const isOther = (expert: Expert) => expert.id !== id;
  for (const tab of Object.values(ExpertTab)) state.experts[tab] = state.experts[tab].filter(isOther);
  state.pinnedExperts = state.pinnedExperts.filter(isOther);
}

function forgetChatExpert(state: ExpertState): void {
  state.chatExpertIds = [];
  state.chatExpertUsageMode = ExpertUsageMode.None;
  state.chatExpertInfo = null;
  state.chatSupabaseConfig = null;
}

const set = setFieldOf<ExpertState>();

export const expertSlice = createSlice({
  name: 'expert',
  initialState,
  reducers: {
    setActiveTab: set('activeTab'),
    setSortType: set('sortType'),
    /** Shown at once; when the service refuses, the caller puts the record back in its place. */
    updateLocalPinStatus(state, { payload }: PayloadAction<{ expert: Expert; isPinned: boolean; place?: number }>) {
      const { expert, isPinned, place = 0 } = payload;
      for (const record of recordsOf(state, expert.id)) record.is_pinned = isPinned;
      const others = state.pinnedExperts.filter(({ id }) => id !== expert.id);
      const isListed = others.length < state.pinnedExperts.length;
      if (!isPinned) state.pinnedExperts = others;
      else if (!isListed) state.pinnedExperts.splice(place, 0, { ...expert, is_pinned: true });
    },

    /** Nothing that was chosen for another expert goes along. */
    setChatExpertState(state, { payload }: PayloadAction<{ expertIds: number[]; usageMode: ExpertUsageMode }>) {
      forgetChatExpert(state);
      state.chatExpertIds = payload.expertIds;
      state.chatExpertUsageMode = payload.usageMode;
    },
    clearChatExpertState: forgetChatExpert,
    setChatExpertInfo: set('chatExpertInfo'),
    setChatSupabaseConfig: set('chatSupabaseConfig'),

    setDraftChatId: set('draftChatId'),
    editDraft(state, { payload }: PayloadAction<{ chat_id: number; fields: Partial<ExpertFormData> }>) {
      if (payload.chat_id !== state.draftChatId) return state;
      return { ...state, draftEdits: { ...state.draftEdits, ...payload.fields } };
    },
    dropDraftEdits(state) {
      state.draftEdits = {};
    },
    setIsDraftUnsaved: set('isDraftUnsaved'),
    /** The service has these edits now; what the user has changed since stays. */
    keepSavedDraft(state, { payload }: PayloadAction<SavedDraft>) {
      if (payload.chat_id !== state.draftChatId) return state;
      const { expert, data, edits } = payload;
      const isNew = ([field, value]: [string, unknown]) => edits[field as keyof ExpertFormData] !== value;
      const draftEdits = Object.fromEntries(Object.entries(original(state)?.draftEdits ?? {}).filter(isNew));
      return { ...state, draftExpert: expert, draftInstanceData: data, draftEdits, isDraftUnsaved: false };
    },
    setDraftChatStatus(state, { payload }: PayloadAction<ChatStatus>) {
      state.draftChatStatus = payload;
    },
    addDraftMessage(state, { payload }: PayloadAction<ChatMessage>) {
      putBuilderMessage(state.draftMessages, payload);
    },
    updateDraftStreamMessage(state, { payload }: PayloadAction<ChatMessageChunk>) {
      state.draftStreamMessages[payload.msg_id] = payload;
    },
    finishDraftStreamMessage(state, { payload }: PayloadAction<ChatMessage>) {
      delete state.draftStreamMessages[payload.msg_id];
      putBuilderMessage(state.draftMessages, payload);
    },
    removeDraftMessage(state, { payload: id }: PayloadAction<number>) {
      state.draftMessages = state.draftMessages.filter(({ msg_id }) => msg_id !== id);
    },
    clearDraftState(state) {
      state.draftChatId = null;
      state.draftChat = null;
      state.draftExpert = null;
      state.draftInstanceData = null;
      state.draftEdits = {};
      state.isDraftUnsaved = false;
      state.draftChatStatus = null;
      state.draftMessages = [];
      state.draftStreamMessages = {};
    },

    setPreviewChatId: set('previewChatId'),
    setIsPreviewShown: set('isPreviewShown'),
    setPreviewChatStatus(state, { payload }: PayloadAction<ChatStatus>) {
      state.previewChatStatus = payload;
    },
    addPreviewMessage(state, { payload }: PayloadAction<ChatMessage>) {
      putBuilderMessage(state.previewMessages, payload);
    },
    removePreviewMessage(state, { payload: id }: PayloadAction<number>) {
      state.previewMessages = state.previewMessages.filter(({ msg_id }) => msg_id !== id);
    },
    updatePreviewStreamMessage(state, { payload }: PayloadAction<ChatMessageChunk>) {
      state.previewStreamMessages[payload.msg_id] = payload;
    },
    finishPreviewStreamMessage(state, { payload }: PayloadAction<ChatMessage>) {
      delete state.previewStreamMessages[payload.msg_id];
      putBuilderMessage(state.previewMessages, payload);
    },
    clearPreviewState(state) {
      state.previewChatId = null;
      state.previewChatStatus = null;
      state.previewMessages = [];
      state.previewStreamMessages = {};
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(leaveTask, forgetChatExpert)
      .addCase(fetchExpertList.fulfilled, (state, { payload: answer, meta }) => {
        if (meta.requestId !== state.listRequestId) return;
        if (!isAccepted(answer)) {
          state.error.list = answer.base_resp?.status_msg ?? '';
          return;
        }
        const { tabKey, expert_items: found = [], next_token, has_more } = answer;
        state.pagination[tabKey] = { nextToken: next_token, hasMore: has_more ?? false };
        // An expert that was published since can have moved others to the next page.
        const known = new Set(meta.arg.next_token ? original(state)?.experts[tabKey].map(({ id }) => id) : []);
        if (!meta.arg.next_token) state.experts[tabKey] = [];
        state.experts[tabKey].push(...found.filter(({ id }) => !known.has(id)));
      })
      .addCase(copyExpert.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer) || !answer.expert_item) return;
        if (state.activeTab === ExpertTab.MyExperts) state.experts[ExpertTab.MyExperts].unshift(answer.expert_item);
        else state.activeTab = ExpertTab.MyExperts;
      })
      .addCase(deleteExpert.fulfilled, (state, { payload: answer }) => {
        if (isAccepted(answer)) removeExpert(state, answer.deletedExpertId);
      })
      .addCase(pinExpert.fulfilled, (state, { payload: answer }) => {
        if (!isAccepted(answer)) return;
        for (const expert of recordsOf(state, answer.expertId)) expert.is_pinned = answer.isPinned;
      })
      .addCase(fetchDraftMessages.fulfilled, (state, { payload: answer, meta }) => {
        if (!isAccepted(answer) || state.draftChatId !== meta.arg.chat_id) return;
        const { chat, messages = [], statusBefore } = answer;
        state.draftChat = chat ?? null;
        state.draftMessages = takeStored(state.draftMessages, state.draftStreamMessages, messages);
        // A status that was pushed in the meantime is newer.
        if (state.draftChatStatus === statusBefore) state.draftChatStatus = chat?.chat_status ?? null;
      })
      .addCase(fetchPreviewMessages.fulfilled, (state, { payload: answer, meta }) => {
        if (!isAccepted(answer) || meta.arg.chat_id !== state.previewChatId) return;
        state.previewMessages = takeStored(state.previewMessages, state.previewStreamMessages, answer.messages ?? []);
        if (state.previewChatStatus === answer.statusBefore) {
          state.previewChatStatus = answer.chat?.chat_status ?? null;
        }
      })
      .addCase(fetchDraftExpert.fulfilled, (state, { payload: answer, meta }) => {
        if (!isAccepted(answer) || state.draftChatId !== meta.arg.chat_id) return;
        // A draft in which nothing stands yet is one, too.
        state.draftExpert = answer.expert ?? { id: 0 };
        state.draftInstanceData = answer.data ?? null;
      })
      .addCase(fetchPinnedExperts.fulfilled, (state, { payload: answer }) => {
        state.pinnedExperts = answer.expert_items ?? [];
      })
      .addMatcher(fetchExpertList.pending.match, (state, { meta }) => {
        const isFurther = Boolean(meta.arg.next_token);
        state.listRequestId = meta.requestId;
        Object.assign(state.loading, { list: !isFurther, loadMore: isFurther });
        delete state.error.list;
      })
      .addMatcher(fetchExpertList.settled, (state, { meta }) => {
        if (meta.requestId === state.listRequestId) Object.assign(state.loading, { list: false, loadMore: false });
      })
      .addMatcher(fetchExpertList.rejected.match, (state, { payload, meta }) => {
        if (meta.requestId === state.listRequestId) state.error.list = payload;
      });
    trackOperations(builder, {
      copy: copyExpert,
      delete: deleteExpert,
      pin: pinExpert,
      createDraft: createExpertDraft,
      pinnedList: fetchPinnedExperts,
      draftMessages: fetchDraftMessages,
      draftExpert: fetchDraftExpert,
    });
  },
});
export const expertActions = expertSlice.actions;
