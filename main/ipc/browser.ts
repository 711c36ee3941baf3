import type { WebContents } from 'electron';
import { browserBridge } from '#contract/bridge/browser.ts';
import type { Failure } from '#contract/bridge/outcome.ts';
import { answerCall } from '#main/modules/browser/answer-call.ts';
import { getBrowserAgentManager } from '#main/modules/browser/browser-agent-manager.ts';
import type { LivePage } from '#main/modules/browser/browser-controller.ts';
import { htmlToMarkdown } from '#main/modules/browser/html-to-markdown.ts';
import { goBack, goForward, navigate, reload } from '#main/modules/browser/navigation.ts';
import type { PageCall } from '#main/modules/browser/page-call.ts';
import { GONE } from '#main/modules/browser/page-connection.ts';
import { click, hover, placeOf, scroll } from '#main/modules/browser/pointer.ts';
import { getDOM } from '#main/modules/browser/read-page.ts';
import { screenshot } from '#main/modules/browser/screenshot.ts';
import { pressKey, type } from '#main/modules/browser/typing.ts';
import { waitFor } from '#main/modules/browser/wait-for.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { failure } from '#main/utils/failure.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';
import { readBounds } from './read-bounds.ts';

const NO_TAB = failure('Cannot determine tab ID');

/** Every page of a tab has a browser of its own; the other pages have none. */
function withTab<Answer>(caller: WebContents, act: (tabId: string) => Answer): Answer | Failure {
  const tabId = getTabController().getTabIdByPageId(caller.id);
  return tabId === null ? NO_TAB : act(tabId);
}

function withPage<Answer>(caller: WebContents, act: (live: LivePage) => Answer): Answer | Failure {
  return withTab(caller, (tabId) => {
    const controller = getBrowserAgentManager().getInstance(tabId)?.browserController;
    if (!controller) return failure('Browser not created');
    const live = controller.getLivePage();
    return live ? act(live) : failure(GONE);
  });
}

/** The answer, with what the page itself doesn't show of what has happened, and without what the user has typed. */
const withNews = <Answer extends object>(caller: WebContents, work: (live: LivePage) => Promise<Answer>) =>
  withPage(caller, async (live) => {
    const answer = await work(live);
    const { error, url, title } = answer as { error?: string; url?: string; title?: string };
    const news = live.connection.takeNews();
    return { ...answer, ...live.connection.typed.hideIn({ error, url, title, ...(news.length && { news }) }) };
  });

type Action = (call: PageCall, live: LivePage) => Promise<string | void>;

/** What the work answers is news, too. */
const act = (caller: WebContents, work: Action) =>
  withNews(caller, (live) =>
    answerCall(async () => {
      const news = await live.connection.act((call) => work(call, live));
      if (news) live.connection.tell(news);
    }),
  );

export function setupAgentIPC() {
  const manager = getBrowserAgentManager();
  const tabs = getTabController();
  tabs.onTabActivated((tabId) => manager.raiseViews(tabId));
  tabs.onTabClosed((tabId) => manager.destroyInstance(tabId));
  handle(browserBridge, {
    create: (caller, bounds) => withTab(caller, (tabId) => manager.create(tabId, caller, readBounds(bounds))),
    destroy: (caller) =>
      withTab(caller, (tabId) => {
        manager.destroyInstance(tabId);
        return { success: true };
      }),
    getState: (caller) =>
      withTab(
        caller,
        (tabId) => manager.getInstance(tabId)?.browserController.getState() ?? failure('Browser not created'),
      ),
    setBounds: (caller, bounds) =>
      withTab(caller, (tabId) => {
        manager.updateBounds(tabId, readBounds(bounds));
        return { success: true };
      }),
    setAgentControl: (caller, isAgents) =>
      withTab(caller, (tabId) => {
        manager.getInstance(tabId)?.browserController.setAgentControl(isAgents);
        return { success: true };
      }),
    navigate: (caller, params) => {
      mustBe('text', { url: params.url });
      return withNews(caller, (live) => navigate(live, params));
    },
    goBack: (caller) => withNews(caller, goBack),
    goForward: (caller) => withNews(caller, goForward),
    reload: (caller) => withNews(caller, reload),
    click: (caller, params) => act(caller, (call, { bounds }) => click(call, params, bounds)),
    type: (caller, params) => act(caller, (call, { bounds }) => type(call, params, bounds)),
    pressKey: (caller, params) => act(caller, (call) => pressKey(call, params)),
    scroll: (caller, params) => act(caller, (call, { bounds }) => scroll(call, params, bounds)),
    hover: (caller, params) => act(caller, (call, { bounds }) => hover(call, params, bounds)),
    waitFor: (caller, params) => act(caller, (call) => waitFor(call, params)),
    screenshot: (caller, params) => withNews(caller, (live) => screenshot(live, params)),
    getDOM: (caller, params) => withNews(caller, (live) => getDOM(live, params)),
    htmlToMarkdown: (caller, params) => {
      mustBe('text', { file_path: params.file_path });
      return withTab(caller, () => htmlToMarkdown(params));
    },
    overlayCreate: (caller, { bounds }) => withTab(caller, (tabId) => manager.createOverlay(tabId, readBounds(bounds))),
    overlayDestroy: (caller) =>
      withTab(caller, (tabId) => {
        const instance = manager.getInstance(tabId);
        if (!instance) return failure('Overlay not created');
        instance.overlayController.destroy();
        return { success: true };
      }),
    overlaySetBounds: (caller, bounds) =>
      withTab(caller, (tabId) => {
        const instance = manager.getInstance(tabId);
        if (!instance) return failure('Browser agent not created');
        if (tabId === tabs.getActiveTabId()) instance.overlayController.setBounds(readBounds(bounds));
        return { success: true };
      }),
    overlayShowFeedback: (caller, feedback) =>
      withTab(caller, (tabId) => {
        const { browserController, overlayController } = manager.getInstance(tabId) ?? {};
        const live = browserController?.getLivePage();
        const find = live && ((selector: string) => placeOf(live, selector));
        return overlayController?.showActionFeedback(feedback, find) ?? failure('Overlay not created');
      }),
  });
}
