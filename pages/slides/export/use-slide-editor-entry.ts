import { useNavigate } from 'react-router';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';

interface SlideEditorEntry {
  readonly pptSlidesPath: readonly string[];
  readonly currentChatId: number | null;
  readonly currentWebsite: ChatWebsite | null;
}

/** Leads to the editor of a slide deck. */
export function useSlideEditorEntry({ pptSlidesPath, currentChatId, currentWebsite }: SlideEditorEntry) {
  const navigate = useNavigate();
  const handleWebEditMode = () => {
    if (pptSlidesPath.length === 0 || !currentChatId || !currentWebsite) return;
    void openPage(`/ppt/edit?chatId=${currentChatId}&websiteId=${currentWebsite.website_id}`, navigate);
  };
  return { handleWebEditMode };
}
