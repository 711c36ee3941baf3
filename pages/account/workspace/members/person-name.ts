import type { WorkspaceMember } from '#contract/records/workspace.ts';

/** Two people can have the same name. */
export const personName = ({ user_name: name, user_email: email = '' }: WorkspaceMember): string =>
  name && email ? `${name} (${email})` : name || email;
