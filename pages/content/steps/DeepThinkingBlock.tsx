import clsx from 'clsx';
import { useEffect, useRef, useState } from 'react';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { textOf } from '#pages/base/read-fields.ts';
import { getToolCallStepTitle } from '#pages/base/tool-calls/describe-tool-call.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import chipStyles from './StepChip.module.css';
import styles from './DeepThinkingBlock.module.css';

interface DeepThinkingBlockProps {
  readonly data: ToolCallViewData;
  readonly language?: string;
}

/** Reasoning as a step of its own: open while the agent thinks, folded afterwards. */
export function DeepThinkingBlock({ data, language }: DeepThinkingBlockProps) {
  const isThinking = data.status === ToolCallStatus.Start;
  const [isOpen, setIsOpen] = useState(isThinking);
  const [wasThinking, setWasThinking] = useState(isThinking);
  if (wasThinking !== isThinking) {
    setWasThinking(isThinking);
    setIsOpen(isThinking);
  }
  const content = data.resultText ?? textOf(data.result, 'content');
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (isOpen) body.current?.scrollTo({ top: body.current.scrollHeight });
  }, [isOpen, content]);

  return (
    <div className={clsx('deep-thinking-container', styles.block, isThinking && ['is-thinking', styles.thinking])}>
      <button type="button" aria-expanded={isOpen} className={styles.header} onClick={() => setIsOpen(!isOpen)}>
        <svg width="16" height="17" viewBox="0 0 16 17" fill="currentColor" aria-hidden>
          <path className={styles.spark} d="M6.5 3l1.4 3.9 3.9 1.4-3.9 1.4-1.4 3.9-1.4-3.9-3.9-1.4 3.9-1.4z" />
          <path className={styles.small} d="M12.5 1l.6 1.7 1.7.6-1.7.6-.6 1.7-.6-1.7-1.7-.6 1.7-.6z" />
          <path className={styles.small} d="M12.5 11l.6 1.7 1.7.6-1.7.6-.6 1.7-.6-1.7-1.7-.6 1.7-.6z" />
        </svg>
        <span className={clsx(styles.label, isThinking && chipStyles.shimmer)}>
          {isThinking ? tIn(language, 'tool_deep_thinking') : getToolCallStepTitle(data, language)}
        </span>
        <ChevronIcon size={16} className={clsx(styles.chevron, !isOpen && styles.closed)} />
      </button>
      {content && (
        <div ref={body} className={clsx(styles.body, isOpen && styles.open)} inert={!isOpen}>
          <MessageMarkdown className={styles.text} isStreaming={isThinking}>
            {content}
          </MessageMarkdown>
          {isThinking && (
            <div className={styles.dots}>
              <i />
              <i />
              <i />
            </div>
          )}
        </div>
      )}
    </div>
  );
}
