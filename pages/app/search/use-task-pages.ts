import { useEffect, useMemo, useRef, useState } from 'react';
import type { ChatSearchItem } from '#contract/records/chat-search.ts';
import { accepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';

const PAGE_SIZE = 20;
const TYPING_PAUSE_MS = 300;

interface Found {
  /** What they were looked for with. */
  readonly keyword: string;
  readonly tasks: readonly ChatSearchItem[];
  /** Where the next page begins; nothing after the last one. */
  readonly next: string | undefined;
}

/**
 * The user's tasks whose names match; for an empty keyword the latest. What was found before stays until the answer to the
 * new question is there. Another `occasion` asks the same question anew.
 */
export function useTaskPages(keyword: string, occasion: object) {
  const [found, setFound] = useState<Found>();
  const [attempt, setAttempt] = useState(0);
  const question = useMemo(() => ({ keyword, occasion, attempt }), [keyword, occasion, attempt]);
  const [outcome, setOutcome] = useState<{ readonly question: object; readonly hasFailed: boolean }>();
  const isAnswered = outcome?.question === question;

  useEffect(() => {
    let isLate = false;
    const ask = async () => {
      const answer = await fetchPage(question.keyword);
      if (isLate) return;
      if (answer) setFound(answer);
      setOutcome({ question, hasFailed: !answer });
    };
    const timer = setTimeout(() => void ask(), question.keyword ? TYPING_PAUSE_MS : 0);
    return () => {
      isLate = true;
      clearTimeout(timer);
    };
  }, [question]);

  const comingPage = useRef<string>(undefined);
  const loadMore = async () => {
    if (!found?.next || comingPage.current === found.next) return;
    comingPage.current = found.next;
    const page = await fetchPage(found.keyword, found.next);
    comingPage.current = undefined;
    if (page) setFound((now) => (now === found ? { ...page, tasks: [...found.tasks, ...page.tasks] } : now));
  };

  const remove = (chatId: number) =>
    setFound((now) => now && { ...now, tasks: now.tasks.filter(({ chat_id: id }) => id !== chatId) });

  return {
    found,
    isLoading: !isAnswered,
    hasFailed: isAnswered && outcome.hasFailed,
    retry: () => setAttempt(attempt + 1),
    loadMore,
    remove,
  };
}
export type TaskPages = ReturnType<typeof useTaskPages>;

async function fetchPage(keyword: string, next?: string): Promise<Found | undefined> {
  const request = { ...(keyword && { keyword }), page_size: PAGE_SIZE, next_cursor: next };
  try {
    const answer = accepted(await chatApi.searchChatByName(request, { showToast: false }));
    const { search_list = [], default_list = [], has_more: hasMore, next_page_index_id: nextPage } = answer;
    return { keyword, tasks: keyword ? search_list : default_list, next: (hasMore && nextPage) || undefined };
  } catch (error) {
    console.error('The search failed:', error);
    return undefined;
  }
}
