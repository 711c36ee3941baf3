export const SettingsSection = {
  General: 'general',
  Account: 'account',
  Desktop: 'desktop',
} as const;
export type SettingsSection = (typeof SettingsSection)[keyof typeof SettingsSection];
