import { z } from 'zod';
import type { UserExtraInfo } from '#contract/records/user.ts';
import type { Workspace } from '#contract/records/workspace.ts';
import { WorkspaceRole, WorkspaceType } from '#contract/records/workspace-codes.ts';
import type { Cloud } from './cloud.ts';
import { type Operations, post } from './operation.ts';
import { RecordStore } from './store/record-store.ts';

export const PERSONAL_WORKSPACE: Workspace = {
  workspace_id: 0,
  workspace_name: 'Personal',
  workspace_type: WorkspaceType.PERSONAL,
  role: WorkspaceRole.OWNER,
  selected: true,
};

export function userSettingsOperations({ database }: Cloud): Operations {
  const settings = new RecordStore<{ user_extra: UserExtraInfo }>(database, 'user_extra');
  return {
    'user/get_user_extra_info': post({}, () => ({
      user_extra: settings.all()[0]?.user_extra ?? {},
      workspaces: [PERSONAL_WORKSPACE],
    })),
    'user/set_user_extra_info': post({ user_extra: z.looseObject({}) }, (body) => {
      const [stored] = settings.all();
      if (stored) settings.save(stored.id, { user_extra: body.user_extra });
      else settings.add({ user_extra: body.user_extra });
    }),
  };
}
