export type InterfaceLanguage = 'en' | 'zh';
export type ThemeChoice = 'light' | 'dark' | 'system';

/** An access token is what makes the shell treat the user as signed in; the empty record is signed out. */
export interface AuthTokens {
  accessToken?: string;
  idToken?: string;
}

/** An open record that pages fill. */
export interface StoredUser {
  userID?: string;
  realUserID?: string;
  username?: string;
  userName?: string;
  email?: string;
  userMail?: string;
  avatar?: string;
  webAvatar?: { small?: string; [size: string]: unknown };
  createTime?: number;
  subUserName?: string;
  subUserAvatar?: string;
  subUserSocialMediaUrl?: string;
  deviceID?: string;
  /** Whom the identity token of the last sign-in named; the token itself goes with the first renewal. */
  identityAccount?: string;
  [field: string]: unknown;
}

/** What the user allowed for one chat only. */
export interface ChatPermission {
  commands: string[];
  files: string[];
  lastAccessTime: number;
}

/** What one account allowed for good. */
export type AccountPermissions = Pick<DesktopConfig, 'commandAllowList' | 'filePermissionList'>;

/** Feature name to key combination, such as "Alt+A". */
export type GlobalAccessShortcut = { miniChatCreate?: string; [feature: string]: string | undefined };

export interface DesktopConfig {
  language?: InterfaceLanguage;
  theme?: ThemeChoice;
  workingDirectory: string;
  menuBarVisible?: boolean;
  runOnStartup?: boolean;
  globalAccessShortcut: GlobalAccessShortcut;
  recentWorkspaces?: string[];
  maxRecentWorkspaces?: number;
  enableTabDevTools?: boolean;
  swimLaneName?: string;
  chatPermissions?: Record<string, ChatPermission>;
  maxChatPermissions?: number;
  commandAllowList?: string[];
  filePermissionList?: string[];
  /** The account that the two lists belong to. Those of other accounts that signed in here wait until they come back. */
  permissionAccount?: string;
  permissionsOfOthers?: Record<string, AccountPermissions>;
  workspaceTrustConfirmCount?: number;
}

export interface LocalStorageConfig {
  showWebChatHistoryTips: boolean;
  isOnboardingCompleted: boolean;
}
