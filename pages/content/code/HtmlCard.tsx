import clsx from 'clsx';
import { t } from '#pages/base/translate.ts';
import { FileDocumentIcon } from '#pages/icons/file-type-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useChatSurroundings, type HtmlPageInMessage } from '../chat-surroundings.ts';
import styles from './HtmlCard.module.css';

interface HtmlCardProps extends HtmlPageInMessage {
  readonly fileName?: string;
  readonly widthAuto?: boolean;
}

/** Stands for an HTML page in a message and opens it. */
export function HtmlCard({ msg_id, idx, fileName, widthAuto }: HtmlCardProps) {
  const { openHtmlPage } = useChatSurroundings();
  return (
    <div className={clsx(styles.card, widthAuto && styles.wide)}>
      <FileDocumentIcon size={16} />
      <span className={styles.name}>{fileName ?? 'HTML'}</span>
      {/* A message may have a click of its own. */}
      <span role="presentation" onClick={(event) => event.stopPropagation()}>
        <Button variant="grayOutline" onClick={() => openHtmlPage?.({ msg_id, idx })}>
          {t('view')}
          <ChevronRightIcon />
        </Button>
      </span>
    </div>
  );
}
