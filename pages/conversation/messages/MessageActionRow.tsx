import type { ChatMessage } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { CopyIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/IconButton.tsx';
import { answerTextForCopy } from './answer-text.ts';

interface MessageActionRowProps {
  readonly rows: readonly ChatMessage[];
  /** The last message of the answer. */
  readonly index: number;
}

/** What can be done with an answer of a quick chat. */
export function MessageActionRow({ rows, index }: MessageActionRowProps) {
  const text = answerTextForCopy(rows, index);
  return (
    text && (
      <IconButton tip={t('copy_send_msg')} onClick={() => void copyText({ content: text })}>
        <CopyIcon />
      </IconButton>
    )
  );
}
