export const SettingsSection = {
  General: 'general',
  Account: 'account',
  /** Only in the web site's build. */
  Schedule: 'schedule',
  Desktop: 'desktop',
} as const;
export type SettingsSection = (typeof SettingsSection)[keyof typeof SettingsSection];
