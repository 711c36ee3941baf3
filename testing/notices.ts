import { beforeEach } from 'vitest';

/**
 * The notices that the page has shown in this test. The page takes each away after some seconds, and a busy machine may
 * look later than that.
 */
export const notices: string[] = [];

beforeEach(() => {
  notices.length = 0;
});

new MutationObserver(() => {
  const notice = document.querySelector('[role=status]:not(output)')?.textContent;
  if (notice && notices.at(-1) !== notice) notices.push(notice);
}).observe(document, { childList: true, subtree: true, characterData: true });
