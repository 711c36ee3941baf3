import type { BrowserActionParams } from '#contract/bridge/browser.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { BROWSER_TOOL_NAMES } from '#contract/tools.ts';
import { PATH_REFUSED } from '#pages/base/tool-calls/refusals.ts';
import { isQuickInput } from '#pages/core/page-paths.ts';
import { isClaimedElsewhere } from '../claim.ts';
import { folderOfCall, inFolder } from '../folder-of-call.ts';
import { makeFolderCheck } from '../guard/folder-question.ts';
import { failedWith, handleToolCall, argumentsOf, type Work } from '../handle-tool-call.ts';
import { browserFolder, pathsOfCall } from './browser-files.ts';
import { isBrowserOpen } from './chat-browser.ts';
import type { BrowserTool } from './format-browser-tool-result.ts';
import { oneByOne } from './one-by-one.ts';
import { openBrowserPanel } from './open-browser-panel.ts';
import { runBrowserTool } from './run-browser-tool.ts';
import { watchUserControl } from './user-control.ts';
import { leaveToTab, NO_BROWSER, waitForBrowserViewReady } from './wait-for-browser.ts';

const TAG = '[executeBrowserTool]';
const USER_HAS_CONTROL = 'The user has control of the browser';
const PAGE_RELOADED = 'The page was reloaded before this was finished. Look at it before you go on.';
/** Nobody can take them back, and done a second time they do something else: the shell knows which were begun. */
const ONCE_ONLY: readonly BrowserTool[] = ['CLICK', 'TYPE', 'PRESS_KEY'];

const lines = new Map<number, ReturnType<typeof oneByOne>>();

/** The browser of a chat does one thing at a time, in the order in which it was asked for. */
export function inBrowserLine(chatId: number, work: () => Promise<void>): Promise<void> {
  const inTurn = lines.get(chatId) ?? oneByOne();
  lines.set(chatId, inTurn);
  return inTurn(work);
}

const toolOf = (name: string) =>
  (Object.keys(BROWSER_TOOL_NAMES) as BrowserTool[]).find((tool) => BROWSER_TOOL_NAMES[tool] === name);

const refuse =
  (reason: string): Work =>
  async () =>
    failedWith(reason);

/** Checks and asks all that must be known before a call may run on the page. */
async function prepare(chatId: number, call: ToolCall, tool: BrowserTool): Promise<Work> {
  const callId = call.tool_call_id;
  const folder = await folderOfCall(chatId);
  const args: BrowserActionParams = argumentsOf(call);
  if (args.file_path) args.file_path = inFolder(folder, args.file_path);
  const rules = folder ? { alsoAllowed: browserFolder(folder) } : {};
  const mayTouch = makeFolderCheck({ chatId, toolCallId: callId }, pathsOfCall(tool, args), rules);
  if (!(await mayTouch())) return refuse(PATH_REFUSED);
  return async () => {
    // By the time of an answer this page may show another chat, and have the browser of that one.
    if (!isBrowserOpen(chatId)) return failedWith(NO_BROWSER);
    if (ONCE_ONLY.includes(tool)) await toolCallAPI.begin(callId);
    return runBrowserTool(chatId, tool, args, folder);
  };
}

/**
 * Puts a call of the agent's browser into the line; its result is reported later. `isLost` when a reload has cut off one
 * before it: the agent has to look at the page first.
 */
export async function executeBrowserTool(chatId: number, call: ToolCall, isLost = false): Promise<void> {
  const callId = call.tool_call_id;
  const tool = toolOf(call.tool_call_name);
  if (!tool || !callId) return;
  const isInTab = !isQuickInput();
  if (isInTab) openBrowserPanel(chatId);
  const user = watchUserControl(chatId);
  const isSettled = () => user.isTaken() || isClaimedElsewhere(callId);

  const work = async (): Promise<Work> => {
    const earlier = await toolCallAPI.takeUp(chatId, callId);
    const obstacle = await (isInTab ? waitForBrowserViewReady : leaveToTab)(chatId, isSettled);
    const reason = obstacle ?? ((isLost || earlier) && PAGE_RELOADED);
    const run = reason || isSettled() ? refuse(reason || USER_HAS_CONTROL) : await prepare(chatId, call, tool);
    return () => (user.isTaken() ? refuse(USER_HAS_CONTROL) : run)();
  };
  inBrowserLine(chatId, () => handleToolCall(TAG, chatId, call, work))
    .catch((error: unknown) => console.error(`${TAG} Failed to report a result:`, error))
    .finally(user.stop);
}
