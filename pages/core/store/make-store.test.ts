import { beforeEach, expect, test, vi } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { StorageType } from '#contract/records/chat.ts';
import { CUSTOM_MCP_KEY } from '#contract/records/connector.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { UserExtraInfo } from '#contract/records/user.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { STORAGE_KEYS } from '../storage-keys.ts';
import { type AppStore, keepStore } from './app-store.ts';
import { buildStore } from './make-store.ts';
import { leaveTask, leaveWorkspace, logout, setCurrentChat } from './shared-actions.ts';
import { expertActions, fetchDraftMessages, fetchExpertList, ExpertTab } from './slices/expert-slice.ts';
import { fetchMarketList, mcpActions } from './slices/mcp-slice.ts';
import { deleteSubAgent, fetchSubAgentList, subAgentActions } from './slices/sub-agent-slice.ts';
import { projectDraftActions } from './slices/project-draft-slice.ts';
import { uploadActions, UploadStatus } from './slices/upload-slice.ts';
import { changeUserExtraInfo, fetchUserExtraInfo, userActions } from './slices/user-slice.ts';

type Answer = Record<string, unknown>;

let store: AppStore;
let shell: ScriptedShell;
/** What the service answers, by the end of the path; an absent `base_resp` means success. */
let answers: Record<string, Answer | Promise<Answer>>;
const sent: [path: string, body: unknown][] = [];

const refusal = { base_resp: { status_code: 1, status_msg: 'No' } };

beforeEach(() => {
  answers = {};
  sent.length = 0;
  shell = new ScriptedShell()
    .answer(proxyBridge, {
      proxyFetch: async (_caller, { url, body }) => {
        const path = new URL(url).pathname.replace('/trelvo/api/v1/', '');
        sent.push([path, JSON.parse(body ?? 'null')]);
        const data = { base_resp: { status_code: 0, status_msg: '' }, ...(await answers[path]) };
        return { ok: true, status: 200, statusText: '', headers: {}, data };
      },
    })
    .answer(storageBridge, { setUser: () => ({ success: true }), clearUser: () => ({ success: true }) });
  openNodePage(shell.globals());
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = keepStore(buildStore(idleReducers, { global: { lang: 'zh' } }));
});

test('the seed fills single fields, and the keys keep their order', () => {
  const { global, studio } = store.getState();
  expect([global.lang, studio.studioTabs]).toEqual(['zh', [StudioTab.default, StudioTab.workspace]]);
  expect(Object.keys(store.getState()).join(' ')).toBe(
    'user global dialogs studio slides upload history input editMode desktop workspace stream subAgent mcp models browser expert projectDraft',
  );
});

test('whoever turns to another tab of the panel no longer edits the website', () => {
  const isEditing = () => store.getState().editMode.webEditModeOpen;
  store.dispatch(editModeActions.setWebEditModeOpen(true));
  store.dispatch(studioActions.setStudioSelectedKey(StudioTab.default));
  expect(isEditing()).toBe(true);
  store.dispatch(studioActions.setStudioSelectedKey(StudioTab.files));
  expect(isEditing()).toBe(false);
});

test('a sign-in outlives the page without its token in the user record; a sign-out leaves nothing of it', () => {
  localStorage.setItem(STORAGE_KEYS.anonymousUserId, 'guest');
  store.dispatch(userActions.login({ token: 'secret', userID: 'a', realUserID: 'b', username: 'Ada', createTime: 5 }));
  expect(store.getState().user).toMatchObject({ isLogin: true, userName: 'Ada' });
  expect(localStorage.getItem(STORAGE_KEYS.token)).toBe('secret');
  expect(localStorage.getItem(STORAGE_KEYS.userRecord)).toBe(
    '{"userID":"a","realUserID":"b","username":"Ada","createTime":5}',
  );
  expect(JSON.stringify(shell.calls)).not.toContain('secret');

  store.dispatch(logout());
  expect(store.getState().user).toMatchObject({ isLogin: false, userID: 'guest', realUserID: '' });
  expect([localStorage.getItem(STORAGE_KEYS.token), localStorage.getItem(STORAGE_KEYS.userRecord)]).toEqual([
    null,
    null,
  ]);
});

test('refused user settings neither empty what the page knows nor what the service keeps', async () => {
  answers['user/get_user_extra_info'] = { user_extra: { google_auth_json: '{}' }, workspaces: [{ workspace_id: 0 }] };
  await store.dispatch(fetchUserExtraInfo()).unwrap();
  const known = store.getState().user;

  answers['user/get_user_extra_info'] = refusal;
  answers['user/set_user_extra_info'] = refusal;
  await expect(store.dispatch(fetchUserExtraInfo()).unwrap()).rejects.toBe('No');
  expect(await changeUserExtraInfo('google_auth_json', () => '')).toBe(false);
  expect(store.getState().user).toEqual(known);
});

test('a changed setting leaves what other pages have changed since', async () => {
  let kept: UserExtraInfo = { google_auth_json: 'old', theme: 'dark' };
  answers = {
    get 'user/get_user_extra_info'() {
      return { user_extra: kept };
    },
    get 'user/set_user_extra_info'() {
      const body = sent.at(-1)?.[1] as { user_extra: UserExtraInfo } | undefined;
      kept = body?.user_extra ?? {};
      return {};
    },
  };
  const entry = { organization_id: 'o' };
  const saved = await Promise.all([
    changeUserExtraInfo('google_auth_json', (before) => `${before}, new`),
    changeUserExtraInfo('supabase_config_list', (before = []) => [...before, entry]),
  ]);
  expect(saved).toEqual([true, true]);
  expect(kept).toEqual({ google_auth_json: 'old, new', theme: 'dark', supabase_config_list: [entry] });
  expect(store.getState().user.userExtraInfo).toEqual(kept);

  answers = { 'user/get_user_extra_info': refusal };
  sent.length = 0;
  expect(await changeUserExtraInfo('google_auth_json', () => '')).toBe(false);
  expect(sent).toHaveLength(1);
});

test('a refused list or deletion changes no list', async () => {
  answers['expert/list'] = { expert_items: [{ id: 1 }, { id: 2 }], has_more: true, next_token: 'n' };
  await store.dispatch(fetchExpertList({ tabKey: ExpertTab.ExpertStore }));
  answers['subagent/list'] = { sub_agents: [{ id: 7, name: 'Scout', force_turn_on: true }] };
  await store.dispatch(fetchSubAgentList({ type: SubAgentType.Custom }));
  const { expert, subAgent } = store.getState();

  answers['expert/list'] = refusal;
  answers['subagent/delete'] = refusal;
  const result = await store.dispatch(fetchExpertList({ tabKey: ExpertTab.ExpertStore })).unwrap();
  expect(result.base_resp?.status_msg).toBe('No');
  await store.dispatch(deleteSubAgent({ sub_agent_id: 7 }));
  expect(store.getState().expert).toMatchObject({ experts: expert.experts, error: { list: 'No' } });
  expect(store.getState().subAgent).toEqual(subAgent);

  answers['subagent/delete'] = {};
  await store.dispatch(deleteSubAgent({ sub_agent_id: 7 }));
  expect(store.getState().subAgent).toMatchObject({ selectedSubAgents: [], subAgents: { [SubAgentType.Custom]: [] } });
});

test('what the workspace before answers late does not reach the next one', async () => {
  const { promise, resolve } = Promise.withResolvers<Answer>();
  answers['subagent/list'] = promise;
  const late = store.dispatch(fetchSubAgentList({ type: SubAgentType.Custom, workspace_id: 1 }));
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  answers['subagent/list'] = { sub_agents: [{ id: 2, name: 'Ours' }] };
  store.dispatch(subAgentActions.reset());
  await store.dispatch(fetchSubAgentList({ type: SubAgentType.Custom, workspace_id: 2 }));
  const { subAgent } = store.getState();
  resolve({ sub_agents: [{ id: 1, name: 'Theirs', force_turn_on: true }] });
  await late;
  expect(store.getState().subAgent).toEqual(subAgent);
  expect(subAgent.subAgents[SubAgentType.Custom]).toEqual([{ id: 2, name: 'Ours' }]);
});

test('a further page that was asked for before the list began anew is dropped', async () => {
  const load = (next_page_index_id?: string) =>
    store.dispatch(fetchSubAgentList({ type: SubAgentType.Custom, next_page_index_id }));
  answers['subagent/list'] = { sub_agents: [{ id: 2 }, { id: 1 }], next_page_index_id: 'after 1' };
  await load();
  const { promise, resolve } = Promise.withResolvers<Answer>();
  answers['subagent/list'] = promise;
  const late = load('after 1');
  await vi.waitFor(() => expect(sent).toHaveLength(2));
  answers['subagent/list'] = { sub_agents: [{ id: 3 }, { id: 2 }], next_page_index_id: 'after 2' };
  await load();
  resolve({ sub_agents: [{ id: 0 }] });
  await late;
  expect(store.getState().subAgent).toMatchObject({
    subAgents: { [SubAgentType.Custom]: [{ id: 3 }, { id: 2 }] },
    pagination: { [SubAgentType.Custom]: { nextPageIndexId: 'after 2' } },
  });
});

test('the composer takes its choices from the chat that is opened', () => {
  store.dispatch(mcpActions.handleSelectMcp('mail'));
  store.dispatch(mcpActions.handleSelectMcp(CUSTOM_MCP_KEY));
  expect(store.getState().mcp.selectedMcps).toEqual([CUSTOM_MCP_KEY]);
  store.dispatch(mcpActions.handleSelectMcp('mail'));
  expect(store.getState().mcp.selectedMcps).toEqual(['mail']);

  const scout = { id: 1, name: 'Scout', type: SubAgentType.Custom };
  store.dispatch(setCurrentChat({ chat_id: 1, selected_mcps: ['calendar'], sub_agents: [scout] }));
  expect([store.getState().mcp.selectedMcps, store.getState().subAgent.selectedSubAgents]).toEqual([
    ['calendar'],
    [scout],
  ]);
  store.dispatch(leaveTask());
  expect(store.getState().subAgent.selectedSubAgents).toEqual([]);
});

test('a variable added to the project settings leaves the typed instructions alone', () => {
  store.dispatch(projectDraftActions.updateProjectDraft({ instructions: 'Be brief' }));
  store.dispatch(projectDraftActions.updateProjectDraft({ sensitive_param: { KEY: '1' } }));
  expect(store.getState().projectDraft).toEqual({
    instructions: 'Be brief',
    backendConfig: { sensitive_param: { KEY: '1' } },
  });
});

test('the studio panel keeps its tabs in order, without repeats', () => {
  const studio = () => {
    const { studioTabs, studioSelectedKey, layout } = store.getState().studio;
    return [studioTabs.join(' '), studioSelectedKey, layout.studioContainerWidth];
  };
  store.dispatch(studioActions.setStudioSelectedKey(StudioTab.browserView));
  store.dispatch(studioActions.setStudioSelectedKey(StudioTab.browserView));
  expect(studio()).toEqual(['default workspace browserView', 'browserView', 60]);
  store.dispatch(studioActions.setPreviewFile({ file_name: 'a.md', file_url: '/a.md' }));
  expect(studio()).toEqual(['default workspace browserView file', 'file', 60]);
  store.dispatch(studioActions.setPreviewFile({ file_name: 'a.md' }));
  expect(studio()).toEqual(['default workspace browserView', 'browserView', 60]);
  store.dispatch(studioActions.resetStudioTabs(StorageType.Nas));
  expect(studio()).toEqual(['default files', 'default', 60]);
});

test('an upload that is tried again starts from nothing', () => {
  const upload = () => store.getState().upload.uploadStatusInfo.a;
  store.dispatch(uploadActions.addFile({ uuid: 'a', fileName: 'a.txt' }));
  store.dispatch(uploadActions.updateProgress({ uuid: 'a', progress: 0.996 }));
  store.dispatch(uploadActions.updateStatus({ uuid: 'a', status: UploadStatus.RETRY }));
  expect(upload()).toEqual({ progress: 100, status: UploadStatus.RETRY });
  store.dispatch(uploadActions.addFile({ uuid: 'a', fileName: 'a.txt' }));
  expect(upload()).toEqual({ progress: 0, status: UploadStatus.UPLOADING });
  expect(store.getState().upload.files).toHaveLength(1);
});

test('a pinned expert leads the pins, once, and a finished message keeps its attachments', () => {
  store.dispatch(expertActions.updateLocalPinStatus({ expert: { id: 5 }, isPinned: true }));
  store.dispatch(expertActions.updateLocalPinStatus({ expert: { id: 5 }, isPinned: true }));
  expect(store.getState().expert.pinnedExperts).toEqual([{ id: 5, is_pinned: true }]);

  const message = { msg_id: 1, msg_type: 2, msg_content: 'a', timestamp: 1 } as const;
  const attachments = [{ file: { file_name: 'a.md' } }];
  store.dispatch(expertActions.addDraftMessage({ ...message, attachments }));
  store.dispatch(expertActions.updateDraftStreamMessage({ ...message, msg_content: 'ab' }));
  store.dispatch(expertActions.finishDraftStreamMessage({ ...message, msg_content: 'abc' }));
  const { draftMessages, draftStreamMessages } = store.getState().expert;
  expect(draftMessages).toEqual([{ ...message, msg_content: 'abc', attachments }]);
  expect(draftStreamMessages).toEqual({});
});

test('a message that is pushed while its chat loads stands behind the older ones', async () => {
  const message = (id: number) => ({ msg_id: id, msg_type: 2, msg_content: 'a', timestamp: id }) as const;
  store.dispatch(expertActions.setDraftChatId(5));
  answers['chat/get_chat_detail'] = { messages: [message(1), message(2)] };
  const loading = store.dispatch(fetchDraftMessages({ chat_id: 5 }));
  store.dispatch(expertActions.addDraftMessage(message(3)));
  await loading;
  expect(store.getState().expert.draftMessages.map(({ msg_id: id }) => id)).toEqual([1, 2, 3]);
});

test('connectors of a team that the user has left meanwhile are not taken for those of the next one', async () => {
  answers['mcp/get_market_info'] = { mcps: [{ server_name: 'theirs' }] };
  const loading = store.dispatch(fetchMarketList());
  store.dispatch(leaveWorkspace());
  await loading;
  expect(store.getState().mcp).toMatchObject({ mcpMarketList: [], known: { mcpMarket: false } });
});
