import { type BrowserWindow, screen } from 'electron';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import { getPageURL } from '#main/config/routes.ts';
import { bridgePreferences } from '#main/utils/web-preferences.ts';
import { logger } from '#main/utils/logger.ts';
import { send } from '#main/utils/send.ts';
import { loadPage, watchPageLoad } from './load-page.ts';
import { createPageWindow } from './page-window.ts';
import { showWindow } from './show-window.ts';

/** 600 for the content, 300 for the shadows and tips beside it. */
const WIDTH = 900;
const MIN_HEIGHT = 350;
const MAX_HEIGHT = 680;
const DISTANCE_FROM_BOTTOM = 50;

/** The quick-input window; there is one at most, and it outlives the top-level windows. */
let miniChatWindow: BrowserWindow | undefined;

const buildMiniChatUrl = (chatId?: number) => getPageURL('/mini-chat') + (chatId ? `?chatId=${chatId}` : '');

function makeWindow(): BrowserWindow {
  const { width, height } = screen.getPrimaryDisplay().workAreaSize;
  return createPageWindow({
    x: Math.round((width - WIDTH) / 2),
    y: height - MIN_HEIGHT - DISTANCE_FROM_BOTTOM,
    width: WIDTH,
    height: MIN_HEIGHT,
    minWidth: WIDTH,
    minHeight: MIN_HEIGHT,
    maxHeight: MAX_HEIGHT,
    title: 'Quick Input',
    frame: false,
    transparent: true,
    backgroundColor: '#00000000',
    hasShadow: false,
    maximizable: false,
    fullscreenable: false,
    webPreferences: { ...bridgePreferences(), backgroundThrottling: false },
  });
}

/** Opens the window, or shows the open one, for a chat or for a new task. */
export async function createMiniChatWindow(chatId?: number) {
  const url = buildMiniChatUrl(chatId);
  if (miniChatWindow) {
    await miniChatWindow.loadURL(url);
    showMiniChatWindow();
    return;
  }
  const window = makeWindow();
  miniChatWindow = window;
  window.once('closed', () => (miniChatWindow = undefined));
  const page = window.webContents;
  // A window that closes loses the focus as well.
  window.on('blur', () => send(page, miniChatBridge.onMiniChatBlur));
  watchPageLoad(window, url, '[MiniChat]');
  if (await loadPage(window, url)) return;
  console.error(`[MiniChat] The page server does not answer at ${url}`);
  window.destroy();
}

export function showMiniChatWindow() {
  if (miniChatWindow) showWindow(miniChatWindow);
  else createMiniChatWindow().catch((error: unknown) => logger.error({ msg: '[MiniChat] Cannot open:', error }));
}

export const hideMiniChatWindow = () => miniChatWindow?.hide();
export const closeMiniChatWindow = () => miniChatWindow?.close();

/** The window stands on its bottom edge: it grows upward. */
export function resizeMiniChatWindow(height: number, resizable?: boolean) {
  if (!miniChatWindow) return;
  if (resizable !== undefined) miniChatWindow.setResizable(resizable);
  const bounds = miniChatWindow.getBounds();
  const newHeight = Math.min(Math.max(Math.round(height), MIN_HEIGHT), MAX_HEIGHT);
  miniChatWindow.setBounds({ ...bounds, y: bounds.y + bounds.height - newHeight, height: newHeight }, true);
}
