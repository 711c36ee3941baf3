import clsx from 'clsx';
import { type CSSProperties, type UIEvent, useEffect, useRef } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { compactToolCallStatusIcons } from '#pages/content/steps/chat-status-visuals.tsx';
import type { MessageNode } from '#pages/content/steps/message-tree.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import type { AgentRowProps } from './AgentRow.tsx';
import styles from './MessageRow.module.css';

/** Pixels for each level. */
export const STEP_INDENT = 32;

/** Pixels that don't lead away from the end. */
const SLACK = 16;

interface AgentStepsProps extends AgentRowProps {
  readonly isOpen: boolean;
  readonly isSubAgent: boolean;
}

/** What belongs to a message of the agent, joined by a line; the steps of a sub-agent scroll in a box of their own. */
export function AgentSteps(props: AgentStepsProps) {
  const { message, flags, language, onClickMessage, isOpen, isSubAgent, Row } = props;
  const { children, level } = message;
  const column = useRef<HTMLDivElement>(null);
  const isAtEnd = useRef(true);
  // The newest step of a sub-agent stays in view, unless the user reads an earlier one.
  useEffect(() => {
    const box = column.current;
    if (!isSubAgent || !isOpen || !box?.lastElementChild) return undefined;
    const sizes = new ResizeObserver(() => isAtEnd.current && box.scrollTo({ top: box.scrollHeight }));
    sizes.observe(box.lastElementChild);
    return () => sizes.disconnect();
  }, [isSubAgent, isOpen, children.length]);
  const noteEnd = ({ currentTarget: box }: UIEvent<HTMLElement>) => {
    if (isOpen) isAtEnd.current = box.scrollHeight - box.scrollTop - box.clientHeight < SLACK;
  };

  return (
    <div className={clsx(styles.fold, !isOpen && styles.folded)} inert={!isOpen}>
      <div
        ref={column}
        className={clsx(styles.steps, isSubAgent ? styles.scrolling : styles.guided)}
        onScroll={isSubAgent ? noteEnd : undefined}
        style={{ '--local-line': `${level * STEP_INDENT + STEP_INDENT / 2}px` } as CSSProperties}
      >
        {children.map((child, index) => {
          const isLast = index === children.length - 1;
          return (
            <div key={child.key} className={styles.step}>
              <Row
                message={child}
                onClickMessage={onClickMessage}
                isLast={isLast}
                parentCall={flags.call}
                language={language}
                chatStatus={props.chatStatus}
                next={isLast ? props.next : undefined}
                previous={index === 0 ? props.previous : undefined}
              />
              {!isSubAgent && child.msg_content && !child.tool_call?.tool_type && (
                <span className={styles.mark}>
                  {
                    compactToolCallStatusIcons[
                      isStepDone(child, props.chatStatus) ? ToolCallStatus.Finished : ToolCallStatus.Start
                    ]
                  }
                </span>
              )}
            </div>
          );
        })}
      </div>
    </div>
  );
}

function isStepDone(step: MessageNode, chatStatus: ChatStatus | undefined): boolean {
  if (chatStatus !== ChatStatus.Generating) return true;
  const isDone = (node: MessageNode) => readCallOf(node)?.status !== ToolCallStatus.Start;
  return readCallOf(step) ? isDone(step) : step.children.every(isDone);
}
