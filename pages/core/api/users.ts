import type { AgentConfig } from '#contract/records/agent-config.ts';
import type { ApiEnvelope, UserServiceAnswer } from '#contract/records/envelope.ts';
import { DEFAULT_COUNTRY_CODE, LoginType } from '#contract/records/sign-in-codes.ts';
import type { SignInRecord, UserExtraInfo, UserInfo } from '#contract/records/user.ts';
import type { Workspace } from '#contract/records/workspace.ts';
import { agentOperation, agentQuery } from './agent-operation.ts';
import { apiClient } from './client.ts';
import type { RequestOptions } from './send-request.ts';

/** What the agent service keeps for the user. */
export const userExtraApi = {
  getUserExtraInfo: agentOperation<object, { user_extra: UserExtraInfo; workspaces: Workspace[] }>(
    'user/get_user_extra_info',
  ),
  /** The record is kept whole: what it lacks is gone. */
  setUserExtraInfo: agentOperation<{ user_extra: UserExtraInfo }>('user/set_user_extra_info'),
  updateProfile: agentOperation<{ name?: string; social_media_url?: string }>('user/update_profile'),
  /** For a phone number that is banned. */
  banUserAppeal: async (phone: string) =>
    (await apiClient.post<ApiEnvelope>('/public/app/ban_user_appeal', { phone })).data,
};

async function askUserService<Data>(path: string, body?: unknown): Promise<Data> {
  return (await apiClient.post<UserServiceAnswer<Data>>(`/v1/api/user/${path}`, body)).data.data;
}

interface PhoneSignIn {
  phone: string;
  code?: string | number;
  unionId?: string;
  loginType?: LoginType;
}

/** Accounts and sessions. A refusal is thrown as the service's status record. */
export const userServiceApi = {
  loginWithIdentityToken: (authToken: string) =>
    askUserService<SignInRecord>('login/phone', { loginType: LoginType.FIREBASE, authToken }),
  // The China edition signs in with a phone number or a WeChat code.
  sendSmsCode: async (request: { phone: string; ticket?: string; randStr?: string }) => {
    const body = { ...request, countryCode: DEFAULT_COUNTRY_CODE };
    return (await apiClient.post<UserServiceAnswer<unknown>>('/v1/api/user/login/sms/send', body)).data;
  },
  getOpenData: (code: string) => askUserService<{ unionID: string; openID: string }>('getOpenData', { code }),
  loginByUnionId: (request: { unionId: string; loginType: LoginType }) =>
    askUserService<SignInRecord>('login/phone', request),
  loginByPhone: ({ code, ...request }: PhoneSignIn) =>
    askUserService<SignInRecord>('login/phone', {
      ...request,
      ...(code && { code: String(code) }),
      countryCode: DEFAULT_COUNTRY_CODE,
    }),

  fetchUserInfo: async (options?: RequestOptions) =>
    (await apiClient.get<UserServiceAnswer<{ userInfo?: UserInfo }>>('/v1/api/user/info', options)).data.data,
  renewToken: () => askUserService<{ token: string }>('renewal'),
  registerDevice: (uuid: string) => askUserService<{ deviceIDStr: string }>('device/register', { uuid }),
  /** The user is signed out here in any case, and need not hear of a failure. */
  requestLogout: async () =>
    (await apiClient.post<UserServiceAnswer<unknown>>('/v1/api/user/logout', undefined, { showToast: false })).data,

  getCommonConfig: async <Filter extends keyof CommonConfig>({ filter }: { filter: Filter }) => {
    const path = `/v1/api/config/web/common_config?filter=${filter}`;
    return (await apiClient.get<UserServiceAnswer<Pick<CommonConfig, Filter>>>(path)).data.data;
  },

  getWaterMarkSetting: agentQuery<void, { water_mark_enabled: boolean }>('user/get_water_mark_setting'),
  updateWaterMarkSetting: agentOperation<{ enable_water_mark: boolean }>('user/update_water_mark_setting'),
};

interface CommonConfig {
  agent_config?: AgentConfig;
  is_kvd_agent_busy?: boolean;
}
