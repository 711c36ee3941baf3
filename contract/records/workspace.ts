import type { InvitationStatus, WorkspaceRole, WorkspaceType } from './workspace-codes.ts';

/** 0 is the id of the personal workspace. */
export interface Workspace {
  workspace_id: number;
  workspace_name?: string;
  workspace_type?: WorkspaceType;
  /** The user's own role. */
  role?: WorkspaceRole;
  /** True on the current workspace: the service keeps the choice. */
  selected?: boolean;
}

export interface WorkspaceDetail {
  workspace_id: number;
  workspace_name?: string;
  role?: WorkspaceRole;
  /** How many members have joined, the owner included. */
  in_used_seats?: number;
  [field: string]: unknown;
}

/** A member who has joined, or an invitation that waits for an answer. */
export interface WorkspaceMember {
  user_id?: string;
  user_name?: string;
  user_email?: string;
  avatar_url?: string;
  role?: WorkspaceRole;
  invitation_status?: InvitationStatus;
  is_myself?: boolean;
}
