import clsx from 'clsx';
import { useEffect, useState, type ReactNode } from 'react';
import { getThinkDurationSeconds, hasThinkBlock } from '#pages/base/think-block.ts';
import { tIn } from '#pages/base/translate.ts';
import { DisclosureChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { useMessageAround } from '../markdown/message-context.ts';
import { expansionKey, expansions } from './reasoning-expansions.ts';
import styles from './ReasoningBlock.module.css';

interface ReasoningBlockProps {
  readonly children?: ReactNode;
  /** The think element as text, without its end while the agent still thinks. */
  readonly original: string;
}

/** The agent's reasoning above its answer: open while the message arrives, folded afterwards, or as the user left it. */
export function ReasoningBlock({ children, original }: ReasoningBlockProps) {
  const { msgId, isFinished } = useMessageAround();
  const { language = 'en' } = useChatSurroundings();
  const key = expansionKey(msgId, original);
  const [choice, setChoice] = useState<boolean>();
  // The text grows and its key with it: the choice moves along.
  useEffect(() => {
    if (isFinished && choice !== undefined) expansions.set(key, choice);
  }, [isFinished, choice, key]);
  if (!children || (typeof children === 'string' && !children.trim())) return null;

  const isExpanded = choice ?? expansions.get(key) ?? !isFinished;
  const duration = getThinkDurationSeconds(original);
  const isDone = hasThinkBlock(original) || duration !== undefined;
  return (
    <div className="think-container">
      <button type="button" className={styles.header} aria-expanded={isExpanded} onClick={() => setChoice(!isExpanded)}>
        <span className={clsx(!isDone && styles.thinking)}>
          {tIn(language, isDone ? 'chat_reasoning_completed' : 'chat_reasoning_processing')}
          {duration && ` ${duration}s`}
        </span>
        <span className={clsx(styles.chevron, !isExpanded && styles.folded)}>
          <DisclosureChevronIcon />
        </span>
      </button>
      {isExpanded && <div className={styles.body}>{children}</div>}
    </div>
  );
}
