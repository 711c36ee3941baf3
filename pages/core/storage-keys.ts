/** Entries of the page storage, which all pages of the application share. */
export const STORAGE_KEYS = {
  token: '_token',
  /** The signed-in user as JSON, without the token. */
  userRecord: 'user_detail_agent',
  /** The id that the service gave this device. */
  deviceId: 'USER_HARD_WARE_INFO',
  /** The id under which the device was registered. */
  uuid: 'UNIQUE_USER_ID',
  /** The last user whose information was loaded: who a signed-out page is for the service. */
  anonymousUserId: 'ANONYMOUS_USER_ID',
  anonymousRealUserId: 'ANONYMOUS_REAL_USER_ID',
  updateModalInfo: 'UPDATE_MODAL_INFO_KEY',
  showCaseModalInfo: 'SHOW_CASE_MODAL_INFO_KEY',
  /** JSON list of the devices whose first activity was reported. */
  activeDevices: 'app_active_tracked',
  userCreateTime: 'user_create_time',
  firstTaskReported: 'first_task_success_tracked',
  shownTooltips: 'has_showed_tooltip',
  readChats: 'kvd-agent-chat-read-status',
  /** There from the end of a session that the user did not end until the next sign-in. */
  sessionExpired: 'session_expired',
  theme: 'theme',
  selectedModel: 'kvd_selected_model',
  closeSubAgentWithoutReminder: 'subagent_close_no_more_reminder',
  cornerPopupDismissDate: 'corner_popup_dismiss_date',
  workspaceInvitation: 'workspace_invitation_info',
  joinTeamGuideShown: 'has_join_team_guide_key',
} as const;

/** What a user has written and not sent lies in entries that begin so. */
export const unsentKey = (realUserID: string) => `unsent/${realUserID}/`;

/** The entries of the page storage that begin so. */
export function storedKeys(start: string): string[] {
  const keys = Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? '');
  return keys.filter((key) => key.startsWith(start));
}

/** Entry of the session storage: each tab is a device of its own for the service. */
export const TAB_DEVICE_KEY = 'tab_device_id';

/** The value of a JSON entry; absent or unreadable text reads as nothing. */
export function readStoredJson(key: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}
