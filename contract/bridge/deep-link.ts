import { event } from './table.ts';

export interface DeepLinkPayload {
  action: string;
  params: Record<string, string>;
  rawUrl: string;
}

export const deepLinkBridge = {
  /** Every incoming link but the end of a sign-in. */
  onDeepLink: event<DeepLinkPayload>('deep-link:received'),
};
