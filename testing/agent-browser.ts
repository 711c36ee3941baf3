import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import type { BrowserActionParams, CompactPageStructure } from '#contract/bridge/browser.ts';
import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import type { ToolResultReport } from '#contract/records/tool-call.ts';
import { BROWSER_TOOL_NAMES } from '#contract/tools.ts';
import type { Application } from './application.ts';
import { task } from './chat-page.ts';

export type BrowserCall = keyof typeof BROWSER_TOOL_NAMES;

/** The agent of an open chat, at work in its browser: each call goes the whole way, and gives the words that come back. */
export class BrowserAgent {
  /** The page with the chat. */
  readonly tab: Page;
  readonly #application: Application;
  readonly #chatId: number;

  private constructor(application: Application, tab: Page, chatId: number) {
    this.tab = tab;
    this.#application = application;
    this.#chatId = chatId;
  }

  /** Starts the application, and opens the chat in its first tab. */
  static async start(application: Application): Promise<BrowserAgent> {
    application.signIn();
    const errands = { chat_title: 'Errands', chat_status: ChatStatus.Generating };
    const { chat_id: chatId } = application.service.addChat(errands);
    await application.start();
    const tab = await application.page('/');
    await task(tab, 'Errands').click();
    // The chat is open when its run can be stopped.
    await tab.getByRole('button', { name: 'Stop Task' }).waitFor();
    return new BrowserAgent(application, tab, chatId);
  }

  async call(tool: BrowserCall, args: BrowserActionParams = {}): Promise<string> {
    const { cloud, requests } = this.#application.service;
    const id = randomUUID();
    const tool_call = {
      tool_call_id: id,
      tool_call_name: BROWSER_TOOL_NAMES[tool],
      tool_call_args: JSON.stringify(args),
    };
    const before = requests.length;
    const findReport = () =>
      requests
        .slice(before)
        .filter(({ path }) => path.endsWith('report_tool_result'))
        .map(({ body }) => JSON.parse(body.toString()) as ToolResultReport)
        .find((report) => report.tool_call_id === id && !report.extend_waiting);
    for (let look = 0; ; look += 1) {
      const report = findReport();
      if (report) return report.tool_result.message;
      // The page may not listen yet. A call that it knows it drops.
      if (look % 100 === 0) cloud.feed.notify(this.#chatId, { type: AgentNotifyType.DesktopExection, tool_call });
      await sleep(20);
    }
  }

  /** What the agent reads of the page, also when it is so much that it lies in a file. */
  async read(): Promise<CompactPageStructure> {
    const answer = await this.call('GET_DOM');
    if (!answer.startsWith('{')) throw new Error(answer);
    const { page_structure: structure, page_structure_file_path: file } = JSON.parse(answer) as Record<string, unknown>;
    return (structure ?? JSON.parse(readFileSync(String(file), 'utf8'))) as CompactPageStructure;
  }
}
