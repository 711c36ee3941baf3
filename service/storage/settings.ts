import { type AccessKeys, BUCKET } from './access-keys.ts';

/** The object storage as the shell finds it in its environment. */
export const storageSettings = (origin: string, { shell }: AccessKeys): Readonly<Record<string, string>> => ({
  OSS_ENDPOINT: origin,
  OSS_ACCESS_KEY_ID: shell.id,
  OSS_ACCESS_KEY_SECRET: shell.secret,
  OSS_BUCKET: BUCKET,
  OSS_REGION: 'oss-local',
});
