export const SettingsSection = {
  General: 'general',
  Account: 'account',
  Schedule: 'schedule',
  Desktop: 'desktop',
} as const;
export type SettingsSection = (typeof SettingsSection)[keyof typeof SettingsSection];
