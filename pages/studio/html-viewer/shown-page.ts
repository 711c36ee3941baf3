import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { isHtml, readFence } from '#pages/content/markdown/read-fence.ts';
import { splitMarkdownBlocks } from '#pages/content/markdown/split-markdown-blocks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { textsOf, writesHtmlPage } from './writes-html-page.ts';

export interface ShownPage {
  /** Names the page, also while it still grows. */
  readonly key: string;
  readonly code: string;
  readonly isComplete: boolean;
}

/** The page that the user opened from its card, or else the newest that the agent has written; `keep` stays with it. */
export function selectShownPage() {
  let known: { readonly message?: ChatMessage; readonly idx?: number; readonly page?: ShownPage } = {};
  const keep = () => known.page;
  const select = ({ history, studio }: AppState) => {
    const { msg_id: id, idx } = studio.htmlViewer;
    const messages = history.chatMessageHistory;
    const message = messages.findLast((each) => (id ? each.msg_id === id : writesHtmlPage(each)));
    if (message !== known.message || idx !== known.idx)
      known = { message, idx, page: message && readPage(message, idx) };
    return known.page;
  };
  return { select, keep };
}

function readPage(message: ChatMessage, idx?: number): ShownPage | undefined {
  const isGrowing = message.msg_type === MessageType.AgentMessageChunk;
  for (const text of textsOf(message)) {
    const blocks = splitMarkdownBlocks(text);
    const fences = (idx === undefined ? blocks : [blocks[idx] ?? '']).map((block) => readFence(block, isGrowing));
    const page = fences.find((fence) => fence && isHtml(fence));
    if (!page) continue;
    const code = page.code.trimEnd();
    return { key: `${message.msg_id} ${idx}`, code, isComplete: /<\/html>/i.test(code) };
  }
  return undefined;
}
