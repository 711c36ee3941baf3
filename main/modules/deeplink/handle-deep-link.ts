import type { WebContents } from 'electron';
import { type DeepLinkPayload, deepLinkBridge } from '#contract/bridge/deep-link.ts';
import { send } from '#main/utils/send.ts';
import { handleAuthCallback } from './auth-callback.ts';
import type { DeepLinkWindows } from './deep-link-windows.ts';
import { parseDeepLink, redactLink } from './parse-deep-link.ts';
import { getProtocolName } from './protocol-name.ts';

type DeepLinkHandler = (payload: DeepLinkPayload) => void;

const handlers = new Map<string, DeepLinkHandler>();

/** One handler for each action; a later one takes its place. */
export function registerDeepLinkHandler(action: string, handler: DeepLinkHandler) {
  handlers.set(action, handler);
}

/** A page that is still loading would miss what it is told. */
function tellWhenLoaded(page: WebContents, payload: DeepLinkPayload) {
  if (page.isLoading()) page.once('did-finish-load', () => send(page, deepLinkBridge.onDeepLink, payload));
  else send(page, deepLinkBridge.onDeepLink, payload);
}

function openPayload(payload: DeepLinkPayload, windows: DeepLinkWindows) {
  windows.bringToFront();
  const page = windows.getMainWindow()?.webContents;
  if (page) tellWhenLoaded(page, payload);
  const handler = handlers.get(payload.action);
  if (handler) handler(payload);
  else console.log('[DeepLink] No handler for action:', payload.action);
}

/** Acts on one link. Its lines go to the console only, and never show a value of the link. */
export async function handleDeepLink(link: string, windows: DeepLinkWindows) {
  console.log('[DeepLink] handleDeepLink called with url:', redactLink(link));
  const payload = parseDeepLink(getProtocolName(), link);
  if (!payload) {
    console.error('[DeepLink] Failed to parse url', redactLink(link));
    return;
  }
  console.log('[DeepLink] Parsed action:', payload.action, Object.keys(payload.params));
  try {
    if (payload.action === 'auth-callback') await handleAuthCallback(payload.params, windows);
    else openPayload(payload, windows);
  } catch (error) {
    console.error(`[DeepLink] Failed to handle ${payload.action.replace('-', ' ')}:`, error);
  }
}
