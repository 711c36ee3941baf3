import { useMemo, useState } from 'react';
import { cleanFileContent } from '#pages/base/files/clean-file-content.ts';
import { t } from '#pages/base/translate.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { SegmentedButton } from '#pages/ui/tabs/SegmentedButton.tsx';
import { useFollowEnd } from '#pages/ui/scrolling/use-follow-end.ts';
import styles from './FilePreviewTabs.module.css';
import { ToolCodeText } from './ToolCodeText.tsx';

interface FilePreviewTabsProps {
  readonly text: string;
  readonly defaultTab?: 'Markdown' | 'Text';
  readonly className?: string;
  readonly isGrowing?: boolean;
}

/** A markdown file, drawn or as the text that it is. */
export function FilePreviewTabs({ text, defaultTab = 'Markdown', className, isGrowing }: FilePreviewTabsProps) {
  const [tab, setTab] = useState(defaultTab);
  const cleaned = useMemo(() => cleanFileContent(text), [text]);
  const growing = useFollowEnd(Boolean(isGrowing));
  if (!cleaned) return null;
  return (
    <div ref={growing} className={styles.preview}>
      <SegmentedButton
        className={styles.tabs}
        value={tab}
        onChange={setTab}
        options={[
          { value: 'Markdown', label: t('file_preview_tab_preview') },
          { value: 'Text', label: t('file_preview_tab_text') },
        ]}
      />
      {tab === 'Markdown' ? (
        <MessageMarkdown isForeign isStreaming={isGrowing} className={className}>
          {cleaned}
        </MessageMarkdown>
      ) : (
        <ToolCodeText text={cleaned} isGrowing={isGrowing} />
      )}
    </div>
  );
}
