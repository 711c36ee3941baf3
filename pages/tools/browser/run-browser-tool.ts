import type { BrowserActionParams, BrowserActionType, OverlayFeedback } from '#contract/bridge/browser.ts';
import type { ToolResult } from '#contract/records/tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { messageOf } from '../handle-tool-call.ts';
import { browserFolder, siteLabel } from './browser-files.ts';
import { browserActions } from './browser-slice.ts';
import { isBrowserSeen, refreshState } from './chat-browser.ts';
import { type BrowserAnswer, type BrowserTool, formatBrowserToolResult } from './format-browser-tool-result.ts';
import { readPosition } from './read-position.ts';
import { hasUserControl } from './user-control.ts';

interface BrowserAction {
  /** How the user sees it. */
  readonly type: BrowserActionType | null;
  readonly run: (args: BrowserActionParams, folder: string) => Promise<BrowserAnswer>;
  /** When the agent gives no arguments at all. */
  readonly defaults?: BrowserActionParams;
}

const CENTRE = { x: 0.5, y: 0.5 };
const failure = (error: string): BrowserAnswer => ({ success: false, error });

/** Opens an address. A local page may fetch what lies in the chat's folder. */
export async function navigateToUrl(url: string, folder: string): Promise<BrowserAnswer> {
  appStore.dispatch(browserActions.updateViewState({ url, isLoading: true }));
  return browserAPI.navigate({ url, folder });
}

/** Saves what the agent gets to see of the page, under names that tell site and time. */
async function saveInto(
  folder: string,
  save: (nameOf: (kind: string, ending: string) => string) => Promise<BrowserAnswer>,
): Promise<BrowserAnswer> {
  if (!folder) return failure('Workspace directory not configured');
  const { url } = appStore.getState().browser.viewState;
  const name = `${siteLabel(url)}_${Date.now()}`;
  return save((kind, ending) => `${browserFolder(folder)}/${kind}_${name}.${ending}`);
}

const ACTIONS: Readonly<Record<BrowserTool, BrowserAction>> = {
  NAVIGATE: { type: 'navigate', run: ({ url = '' }, folder) => navigateToUrl(url, folder) },
  GO_BACK: { type: 'goBack', run: () => browserAPI.goBack() },
  GO_FORWARD: { type: 'goForward', run: () => browserAPI.goForward() },
  RELOAD: { type: 'reload', run: () => browserAPI.reload() },
  CLICK: { type: 'click', run: (args) => browserAPI.click(args) },
  TYPE: { type: 'type', run: (args) => browserAPI.type(args), defaults: { text: '' } },
  PRESS_KEY: { type: null, run: (args) => browserAPI.pressKey(args), defaults: { key: 'Enter' } },
  SCROLL: { type: 'scroll', run: (args) => browserAPI.scroll(args) },
  HOVER: { type: 'hover', run: (args) => browserAPI.hover(args) },
  SCREENSHOT: {
    type: 'screenshot',
    run: (args, folder) =>
      saveInto(folder, (nameOf) => browserAPI.screenshot({ ...args, file_path: nameOf('screenshot', 'png') })),
  },
  GET_DOM: {
    type: 'getDOM',
    run: (args, folder) =>
      saveInto(folder, (nameOf) => {
        const files = { file_path: nameOf('dom', 'html'), structure_file_path: nameOf('dom_structure', 'json') };
        return browserAPI.getDOM({ ...args, ...files });
      }),
  },
  HTML_TO_MARKDOWN: {
    type: null,
    run: async ({ file_path }) =>
      file_path ? browserAPI.htmlToMarkdown({ file_path }) : failure('Missing file_path parameter'),
  },
  WAIT_FOR: { type: 'waitFor', run: (args) => browserAPI.waitFor(args) },
};

/** Shows over the page what the agent does. Nothing waits for it, and nothing comes of it when it fails. */
function showFeedback(chatId: number, feedback: OverlayFeedback): void {
  if (isBrowserSeen() && !hasUserControl(chatId)) browserAPI.overlayShowFeedback(feedback).catch(() => {});
}

export async function runBrowserTool(
  chatId: number,
  tool: BrowserTool,
  args: BrowserActionParams,
  folder: string,
): Promise<ToolResult> {
  const { type, run, defaults } = ACTIONS[tool];
  const { selector, direction, typeText, task_description: description } = args;
  const position = readPosition(args) ?? CENTRE;
  showFeedback(chatId, { actionType: type, params: { selector, position, direction, typeText }, description });

  const given = Object.keys(args).length > 0 ? args : (defaults ?? args);
  const answer = await run(given, folder).catch((error: unknown) => failure(messageOf(error)));
  if (tool === 'SCREENSHOT' && answer.success) {
    const { language } = appStore.getState().history;
    const text = tIn(language, 'browser_understanding_image');
    showFeedback(chatId, { actionType: null, params: { position: CENTRE }, description: text });
  }
  void refreshState();
  return formatBrowserToolResult(tool, answer, args);
}
