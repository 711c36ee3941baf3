import type { ChatMessage, MessageAttachment } from '#contract/records/message.ts';
import { getFileType } from '#pages/base/file-kind.ts';
import { FileType } from '#pages/base/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { toast } from '#pages/core/toast.ts';
import { CopyIcon } from '#pages/icons/action-icons.tsx';
import { AttachmentFileCard } from './AttachmentFileCard.tsx';
import type { MessageDisplayFlags } from './message-display-flags.ts';
import type { MessageRowProps } from './MessageRow.tsx';
import { openAttachment } from './open-attachment.ts';
import { useLocalPictures } from './use-local-pictures.ts';
import styles from './UserMessageBubble.module.css';

interface UserMessageBubbleProps extends MessageRowProps {
  readonly flags: MessageDisplayFlags;
}

/** What the user said, with the files that went along. */
export function UserMessageBubble({ message }: UserMessageBubbleProps) {
  const { msg_content: text } = message;
  return (
    <div className={styles.row}>
      <Attachments attachments={message.attachments} />
      {text && (
        <div className={`message sent ${styles.bubble}`}>
          {splitLinks(text).map(({ start, content, isLink }) => (isLink ? <Link key={start} address={content} /> : content))}
        </div>
      )}
      <div className={styles.actions}>
        {text && (
          // A chat has hundreds of these: the kit's button with its tip would cost more than the rest of the row.
          <button
            type="button"
            title={t('copy_send_msg')}
            aria-label={t('copy_send_msg')}
            className={styles.action}
            onClick={() => void copyMessage(message)}
          >
            <CopyIcon />
          </button>
        )}
      </div>
    </div>
  );
}

async function copyMessage({ msg_content: text }: ChatMessage): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
    toast.success(t('toast_copy_success'));
  } catch (error) {
    console.error('Failed to copy a message:', error);
    toast.error(t('toast_copy_fail'));
  }
}

const LINK = /https?:\/\/[^\s<>"{}|\\^`[\]]+/g;

function splitLinks(text: string) {
  const pieces: { start: number; content: string; isLink: boolean }[] = [];
  let end = 0;
  for (const { 0: link, index } of text.matchAll(LINK)) {
    if (index > end) pieces.push({ start: end, content: text.slice(end, index), isLink: false });
    pieces.push({ start: index, content: link, isLink: true });
    end = index + link.length;
  }
  if (end < text.length) pieces.push({ start: end, content: text.slice(end), isLink: false });
  return pieces;
}

function Link({ address }: { readonly address: string }) {
  return (
    <a
      href={address}
      title={address}
      className={styles.link}
      onClick={(event) => {
        event.preventDefault();
        event.stopPropagation();
        openUrl(address);
      }}
    >
      {address}
    </a>
  );
}

function Attachments({ attachments = [] }: { readonly attachments?: readonly MessageAttachment[] }) {
  const files = attachments.filter(({ file }) => file);
  const localPictures = useLocalPictures(files);
  if (files.length === 0) return null;

  const arePictures = files.every(({ file }) => getFileType(file.file_name) === FileType.IMAGE);
  return (
    <div className={arePictures ? styles.pictures : styles.files}>
      {files.map(({ file, desktop_path: path }, index) => {
        const { file_name: name, file_url: url } = file;
        const key = `${index} ${name}`;
        if (!arePictures) {
          return (
            <div key={key} className={styles.file}>
              <AttachmentFileCard
                file_name={name}
                file_url={url}
                file_desktop_path={path}
                handlePreview={openAttachment}
                iconWrapperSize={38}
                enableSuffix
              />
            </div>
          );
        }
        return (
          <button key={key} type="button" className={styles.picture} onClick={() => openAttachment(url, name, path)}>
            <img src={url || localPictures[path ?? '']} alt={name} referrerPolicy="no-referrer" />
          </button>
        );
      })}
    </div>
  );
}
