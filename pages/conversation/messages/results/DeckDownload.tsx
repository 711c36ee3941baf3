import type { ChatWebsite } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { usePptExport } from '#pages/slides/export/use-ppt-export.ts';

interface DeckDownloadProps {
  readonly website: ChatWebsite;
  readonly language?: string;
}

/** A slide deck also comes as a file; other websites don't. */
export function DeckDownload({ website, language }: DeckDownloadProps) {
  const currentChatId = useAppSelector(({ history }) => history.currentChatId);
  const isDeployUrl = useAppSelector(({ history }) => history.finalDisplay?.type === FinalDisplayType.DeployUrl);
  const deck = usePptExport({ isDeployUrl, currentWebsite: website, currentChatId });
  if (!deck.isPPTV2) return null;
  const formats = [
    { key: 'pptx', label: 'PPT', onClick: () => void deck.handleExportPPT() },
    { key: 'pdf', label: 'PDF', onClick: () => void deck.handlePptExportPdf() },
  ];
  return (
    <Dropdown menu={formats}>
      <Button variant="gray">{tIn(language, 'download_text')}</Button>
    </Dropdown>
  );
}
