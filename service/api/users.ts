import { createHash } from 'node:crypto';
import { z } from 'zod';
import type { UserExtraInfo, UserInfo } from '#contract/records/user.ts';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operations, post } from '../server/operation.ts';
import { ACCOUNT } from '../store/account-store.ts';
import { RecordStore } from '../store/record-store.ts';
import { agentConfig, announcements } from './agent-config.ts';
import { signInOperations } from './sign-in.ts';

export function userOperations(cloud: Cloud): Operations {
  const { accounts, workspaces, database, origin, switches } = cloud;
  const settings = new RecordStore<{ user_extra: UserExtraInfo }>(database, 'user_extra');
  const profiles = new RecordStore<{ name: string; social_media_url: string }>(database, 'profile');
  const marks = new RecordStore<{ isEnabled: boolean }>(database, 'watermark');
  const userInfo = (): UserInfo => ({
    userID: ACCOUNT.userID,
    realUserID: ACCOUNT.realUserID,
    name: ACCOUNT.name,
    email: ACCOUNT.email,
    avatarInfo: { small: `${origin()}/assets/avatar.svg` },
    subUserName: profiles.all()[0]?.name ?? ACCOUNT.name,
    subUserAvatar: '',
    subUserSocialMediaUrl: profiles.all()[0]?.social_media_url ?? '',
  });

  return {
    ...signInOperations(cloud, userInfo),
    '/v1/api/config/web/common_config': get(({ query }) => {
      const agent_config = {
        ...agentConfig(origin()),
        enable_experts: switches.hasExperts,
        ...(switches.hasAnnouncements && announcements(origin())),
      };
      const config: Record<string, unknown> = { agent_config, is_kvd_agent_busy: switches.isBusy };
      const wanted = query.get('filter')?.split(',') ?? [];
      return Object.fromEntries(wanted.map((name) => [name, config[name]]));
    }, 'signed'),
    '/v1/api/user/device/register': post(
      { uuid: z.uuidv4() },
      ({ uuid }) => ({ deviceIDStr: String(parseInt(createHash('md5').update(uuid).digest('hex').slice(0, 12), 16)) }),
      'signed',
    ),
    '/v1/api/user/renewal': post({}, (_body, { query }) => ({ token: accounts.renew(query.get('token') ?? '') })),
    '/v1/api/user/info': get(() => ({ userInfo: userInfo() })),
    'user/get_user_extra_info': post({}, () => ({
      user_extra: settings.all()[0]?.user_extra ?? {},
      workspaces: workspaces.all(),
    })),
    'user/set_user_extra_info': post({ user_extra: z.looseObject({}) }, ({ user_extra }) => {
      settings.replace({ user_extra });
    }),
    'user/update_profile': post(
      { name: z.string().trim().min(2), social_media_url: z.string().default('') },
      ({ name, social_media_url }) => {
        profiles.replace({ name, social_media_url });
      },
    ),
    'user/get_water_mark_setting': get(() => ({ water_mark_enabled: marks.all()[0]?.isEnabled ?? false })),
    'user/update_water_mark_setting': post({ enable_water_mark: z.boolean() }, ({ enable_water_mark: isEnabled }) => {
      marks.replace({ isEnabled });
    }),
    '/v1/api/user/logout': post({}, (_body, { query }) => accounts.signOut(query.get('token') ?? '')),
  };
}
