import type { ChatMessage } from '#contract/records/message.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { t } from '#pages/base/translate.ts';
import { useChatIdContext } from '#pages/content/chat-surroundings.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { CopyIcon, ShareIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { shareChat } from '../../sharing/share-chat.ts';
import { answerTextForCopy } from './answer-text.ts';
import styles from './MessageActionRow.module.css';

interface MessageActionRowProps {
  readonly rows: readonly ChatMessage[];
  /** The last message of the answer. */
  readonly index: number;
}

/** What can be done with an answer of a quick chat. */
export function MessageActionRow({ rows, index }: MessageActionRowProps) {
  const chatId = useChatIdContext();
  const text = answerTextForCopy(rows, index);
  const isEnd = buildFlags.isWebBuild && index === rows.length - 1;
  return (
    text && (
      <div className={styles.actions}>
        <IconButton tip={t('copy_send_msg')} onClick={() => void copyText({ content: text })}>
          <CopyIcon />
        </IconButton>
        {isEnd && chatId && (
          <IconButton tip={t('share_btn')} onClick={() => shareChat(chatId)}>
            <ShareIcon />
          </IconButton>
        )}
      </div>
    )
  );
}
