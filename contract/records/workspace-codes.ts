export const WorkspaceType = {
  PERSONAL: 0,
  TEAM: 1,
} as const;
export type WorkspaceType = (typeof WorkspaceType)[keyof typeof WorkspaceType];

export const WorkspaceStatus = {
  ACTIVE: 0,
  EXPIRED: 1,
} as const;
export type WorkspaceStatus = (typeof WorkspaceStatus)[keyof typeof WorkspaceStatus];

export const WorkspaceRole = {
  OWNER: 1,
  ADMIN: 2,
  MEMBER: 3,
} as const;
export type WorkspaceRole = (typeof WorkspaceRole)[keyof typeof WorkspaceRole];

export const InvitationStatus = {
  PENDING: 0,
  ACCEPTED: 1,
  REJECTED: 2,
  CANCELLED: 3,
  EXPIRED: 4,
} as const;
export type InvitationStatus = (typeof InvitationStatus)[keyof typeof InvitationStatus];

export const MemberAction = {
  UNKNOWN: 0,
  LEAVE: 1,
  REMOVE: 2,
  CHANGE_ROLE: 3,
} as const;
export type MemberAction = (typeof MemberAction)[keyof typeof MemberAction];

/** `status_code` of refused workspace operations. */
export const WorkspaceErrorCode = {
  USER_NOT_IN_WORKSPACE: 1400010041,
  WORKSPACE_EXPIRED: 1400010051,
  INVITE_NOT_MATCH: 1400010061,
  WORKSPACE_USER_NOT_EXIST: 1400010071,
  WORKSPACE_INVALID_ROLE: 1400010081,
  TARGET_USER_REQUIRED: 1400010091,
  INVALID_TARGET_USER: 1400010101,
  CURRENT_WORKSPACE_NOT_MATCH: 1400010111,
  WORKSPACE_NOT_FOUND: 1400010171,
  WORKSPACE_ALREADY_EXISTS: 1400010181,
  WORKSPACE_MEMBER_ALREADY_EXISTS: 1400010191,
  INVALID_TEAM_INVITE_RECORD: 1400010201,
  INVITE_EXPIRED: 1400010211,
  WORKSPACE_EXPIRED_IN_LESS_THAN_24_HOURS: 1400010221,
} as const;
export type WorkspaceErrorCode = (typeof WorkspaceErrorCode)[keyof typeof WorkspaceErrorCode];
