import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { SignInRecord, UserExtraInfo } from '#contract/records/user.ts';
import type { Workspace } from '#contract/records/workspace.ts';
import { accepted, isAccepted } from '../../api/agent-operation.ts';
import { chatBackendConfigApi } from '../../api/chat.ts';
import { QUIETLY } from '../../api/quietly.ts';
import type { RequestOptions } from '../../api/send-request.ts';
import { userExtraApi } from '../../api/users.ts';
import { appStore } from '../app-store.ts';
import { createAppThunk } from '../app-thunk.ts';
import { selectCurrentWorkspace } from '../current-workspace.ts';
import { setFieldOf } from '../set-field.ts';
import { logout } from '../shared-actions.ts';
import { fetchWorkspaceDetail } from './workspace-slice.ts';

export interface UserState {
  /** The anonymous id while nobody is signed in. */
  userID: string;
  realUserID: string;
  userName: string;
  userMail: string;
  webAvatar: string;
  createTime?: number;
  deviceID: string;
  isLogin: boolean;
  workspaces: Workspace[];
  userExtraInfo: UserExtraInfo | null;
  /** Whether a chat uses the project, by project id. */
  supabaseProjectUsedStatus: Record<string, boolean>;
  subUserName: string;
  subUserAvatar: string;
  subUserSocialMediaUrl: string;
}

const initialState: UserState = {
  userID: '',
  realUserID: '',
  userName: '',
  userMail: '',
  webAvatar: '',
  deviceID: '',
  isLogin: false,
  workspaces: [],
  userExtraInfo: null,
  supabaseProjectUsedStatus: {},
  subUserName: '',
  subUserAvatar: '',
  subUserSocialMediaUrl: '',
};

type UserIds = Pick<UserState, 'userID' | 'realUserID'>;
type Profile = Pick<UserState, 'subUserName' | 'subUserAvatar' | 'subUserSocialMediaUrl'>;

const set = setFieldOf<UserState>();

export const userSlice = createSlice({
  name: 'user',
  initialState,
  reducers: {
    /** `keepSession` stores what outlives the page. */
    login(state, { payload: user }: PayloadAction<SignInRecord>) {
      state.isLogin = Boolean(user.userID && user.realUserID);
      state.userID = user.userID ?? '';
      state.realUserID = user.realUserID ?? '';
      state.userName = user.userName || user.username || '';
      state.webAvatar = user.webAvatar?.small ?? '';
      state.userMail = user.userMail || user.email || '';
      state.createTime = user.createTime;
      state.subUserName = user.subUserName || '';
      state.subUserAvatar = user.subUserAvatar || '';
      state.subUserSocialMediaUrl = user.subUserSocialMediaUrl || '';
    },
    initAnonymousUser(state, { payload }: PayloadAction<UserIds>) {
      state.userID = payload.userID;
      state.realUserID = payload.realUserID;
    },
    setDeviceID: set('deviceID'),
    setUserExtraInfo: set('userExtraInfo'),
    setWorkspaces: set('workspaces'),
    setSupabaseProjectUsedStatus: set('supabaseProjectUsedStatus'),
    updateUserInfo: (state, { payload }: PayloadAction<Partial<Profile>>) => ({ ...state, ...payload }),
  },
  extraReducers: (builder) => {
    builder.addCase(logout, (_state, { payload: anonymousIds }) => ({ ...initialState, ...anonymousIds }));
  },
});
export const userActions = userSlice.actions;

async function readUserExtra(options?: RequestOptions) {
  const answer = accepted(await userExtraApi.getUserExtraInfo({}, options));
  return { userExtra: answer.user_extra ?? null, workspaces: answer.workspaces ?? [] };
}

/** Loads the user's settings, workspaces, and what belongs to the current one. */
export const fetchUserExtraInfo = createAppThunk(
  'user/fetchUserExtraInfo',
  'Failed to fetch user extra info',
  async (options: RequestOptions | void, { dispatch, getState }) => {
    const currentId = () => selectCurrentWorkspace(getState())?.workspace_id;
    const before = currentId();
    const settingsBefore = getState().user.userExtraInfo;
    try {
      const { userExtra, workspaces } = await readUserExtra(options ?? {});
      // What was saved in the meantime is newer.
      if (getState().user.userExtraInfo === settingsBefore) dispatch(userActions.setUserExtraInfo(userExtra));
      // The user has switched in the meantime.
      if (before !== undefined && before !== currentId()) return userExtra;
      dispatch(userActions.setWorkspaces(workspaces));

      const current = workspaces.find(({ selected }) => selected);
      if (current) void dispatch(fetchWorkspaceDetail({ workspace_id: current.workspace_id }));

      const projects = userExtra?.supabase_config_list ?? [];
      if (projects.length > 0) {
        const project_ids = projects.flatMap(({ project_id }) => project_id || []);
        const answer = await chatBackendConfigApi.getSupabaseConfig({ project_ids });
        if (isAccepted(answer)) dispatch(userActions.setSupabaseProjectUsedStatus(answer.used ?? {}));
      }
      return userExtra;
    } catch (error) {
      console.error('Failed to fetch user extra info:', error);
      throw error;
    }
  },
);

/**
 * Changes one field of the user's settings. The service takes them whole and other pages change theirs, so one after the
 * other reads them afresh and saves; the others wait as long as `change` takes. Tells whether it is saved; the user hears
 * of a failure from the caller, who can have the reason.
 */
export async function changeUserExtraInfo<Field extends string>(
  field: Field,
  change: (value: UserExtraInfo[Field]) => UserExtraInfo[Field] | Promise<UserExtraInfo[Field]>,
  onFailure?: (reason: unknown) => void,
): Promise<boolean> {
  try {
    await navigator.locks.request('user-extra-info', async () => {
      const { userExtra } = await readUserExtra(QUIETLY);
      const before = userExtra?.[field];
      const value = await change(before);
      const record = { ...userExtra, [field]: value };
      if (value !== before) accepted(await userExtraApi.setUserExtraInfo({ user_extra: record }, QUIETLY));
      appStore.dispatch(userActions.setUserExtraInfo(record));
    });
    return true;
  } catch (error) {
    console.error(`Failed to change ${field} of the user's settings:`, (error as Error).message);
    onFailure?.(error);
    return false;
  }
}
