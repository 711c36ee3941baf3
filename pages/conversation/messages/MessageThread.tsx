import clsx from 'clsx';
import { memo, useMemo } from 'react';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { t } from '#pages/base/translate.ts';
import type { MessageNode, MessageTree } from '#pages/content/steps/message-tree.ts';
import { searchItemsByTurn } from '#pages/content/steps/search-sources.ts';
import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';
import { LottieDotsLoader } from '#pages/ui/loading/LottieDotsLoader.tsx';
import { webOnly } from '#pages/ui/web-only.tsx';
import { MessageActionRow } from './rows/MessageActionRow.tsx';
import { MessageRow } from './rows/MessageRow.tsx';
import styles from './MessageThread.module.css';
import { SearchSourcesPill } from './rows/SearchSourcesPill.tsx';
import { useShownRows } from './scrolling/use-shown-rows.ts';

const ContinueWithAgent = webOnly(() => import('../sharing/ContinueWithAgent.tsx'));

interface MessageThreadProps {
  readonly tree: MessageTree;
  readonly chatId: number;
  readonly chatType: ChatType;
  readonly chatStatus?: ChatStatus;
  readonly language: string;
  /** Without it no step is a button. */
  readonly onClickMessage?: (message: ChatMessage) => void;
  /** Whether sent messages may be edited and taken back. */
  readonly mayRollBack?: boolean;
  readonly messagesHasMore?: boolean;
  readonly isLoadingMoreMessages?: boolean;
  readonly isChatForbidden?: boolean;
  readonly hideFileMessages?: boolean;
}

/** The messages of one chat, each with its steps. */
export const MessageThread = memo(function MessageThread(props: MessageThreadProps) {
  const { tree, chatId, chatType, chatStatus, language, onClickMessage, hideFileMessages } = props;
  const rows = useMemo(
    () =>
      hideFileMessages ? tree.messages.filter((row) => !FILE_MESSAGE_TYPES.includes(row.msg_type)) : tree.messages,
    [tree, hideFileMessages],
  );
  const shown = useShownRows(chatId, rows);
  const hidden = rows.length - shown.length;
  const sources = useMemo(() => searchItemsByTurn(rows), [rows]);
  const continued = rows.find(({ msg_type: type }) => type === MessageType.ContinueWithAgent)?.timestamp ?? 0;
  const hasActions = chatType === ChatType.Chat && !props.isChatForbidden;

  return (
    <>
      {/* Its room stays until the oldest rows are drawn in its place. */}
      {(props.messagesHasMore || hidden > 0) && (
        <div className={styles.older}>
          {props.isLoadingMoreMessages && chatStatus !== ChatStatus.Generating && <LottieDotsLoader />}
        </div>
      )}
      {shown.map((message, position) => {
        const index = hidden + position;
        const [previous, next] = [rows[index - 1], rows[index + 1]];
        return (
          <article
            key={message.key}
            aria-label={t(message.msg_type === MessageType.User ? 'message_of_you' : 'brand_name')}
            data-msg-id={message.msg_id}
            data-sent={message.msg_type === MessageType.User || undefined}
            className={clsx(styles.row, isLoneStep(message) && next && isLoneStep(next) && styles.joined)}
          >
            <MessageRow
              message={message}
              onClickMessage={onClickMessage}
              isLast={!next}
              isFirst={index === 0 && !props.messagesHasMore}
              parentCall={readToolCall(tree.messageMap.get(message.parent_msg_id ?? 0)?.tool_call)}
              language={language}
              chatStatus={chatStatus}
              next={next}
              previous={previous}
              mayRollBack={props.mayRollBack && message.timestamp > continued}
            />
            <SearchSourcesPill list={sources.get(message.msg_id)} language={language} />
            {hasActions && mayCopy(message, next, chatStatus) && <MessageActionRow rows={rows} index={index} />}
          </article>
        );
      })}
      {hasActions && rows.length > 0 && <ContinueWithAgent chatId={chatId} />}
    </>
  );
});

const isLoneStep = ({ msg_content: text, tool_call: call, children }: MessageNode) =>
  !text && call && children.length === 0;

/** The last message of an answer that is complete. */
function mayCopy(message: MessageNode, next: MessageNode | undefined, status: ChatStatus | undefined): boolean {
  const isEnd = next ? next.msg_type === MessageType.User : status === ChatStatus.Finished;
  return isEnd && message.msg_type !== MessageType.User;
}
