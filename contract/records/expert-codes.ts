import { McpServerSource } from './connector.ts';

export const ExpertUsageMode = {
  None: 0,
  Editing: 1,
  DraftUsing: 2,
  Using: 3,
} as const;
export type ExpertUsageMode = (typeof ExpertUsageMode)[keyof typeof ExpertUsageMode];

export const ExpertVisibility = {
  Draft: 0,
  Private: 1,
  Published: 2,
} as const;
export type ExpertVisibility = (typeof ExpertVisibility)[keyof typeof ExpertVisibility];

export const ExpertSortType = {
  ViewCount: 1,
  CreateTimeAsc: 2,
  CreateTimeDesc: 3,
  Recommended: 4,
} as const;
export type ExpertSortType = (typeof ExpertSortType)[keyof typeof ExpertSortType];

/** UGC is made by users, PGC is official. */
export const ExpertType = {
  UGC: 0,
  PGC: 1,
} as const;
export type ExpertType = (typeof ExpertType)[keyof typeof ExpertType];

export const SupabaseStatusCode = {
  OK: 'ok',
  NOT_CONFIGURED: 'not_configured',
  UNAUTHORIZED: 'unauthorized',
  EXPIRED: 'expired',
} as const;
export type SupabaseStatusCode = (typeof SupabaseStatusCode)[keyof typeof SupabaseStatusCode];

export const isRequirementConfigured = (statusCode: string): boolean => statusCode === 'success';
export const isRequirementDisconnected = (statusCode: string): boolean => statusCode === 'disconnected';
/** Connectors that the user defined are listed as custom, all others as built-in. */
export const isCustomConfigType = (connectorType: number): boolean => connectorType === McpServerSource.UserCustomized;
