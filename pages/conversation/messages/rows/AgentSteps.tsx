import clsx from 'clsx';
import type { CSSProperties } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { compactToolCallStatusIcons } from '#pages/content/steps/chat-status-visuals.tsx';
import type { MessageNode } from '#pages/content/steps/message-tree.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { useFollowEnd } from '#pages/ui/scrolling/use-follow-end.ts';
import type { AgentRowProps } from './AgentRow.tsx';
import styles from './MessageRow.module.css';

/** Pixels for each level. */
export const STEP_INDENT = 32;

interface AgentStepsProps extends AgentRowProps {
  readonly isOpen: boolean;
  readonly isSubAgent: boolean;
}

/** What belongs to a message of the agent, joined by a line; the steps of a sub-agent scroll in a box of their own. */
export function AgentSteps(props: AgentStepsProps) {
  const { message, flags, language, onClickMessage, isOpen, isSubAgent, Row } = props;
  const { children, level } = message;
  const list = useFollowEnd(isSubAgent && isOpen);

  return (
    <div className={clsx(styles.fold, !isOpen && styles.folded)} inert={!isOpen}>
      <div
        className={clsx(styles.steps, isSubAgent ? styles.scrolling : styles.guided)}
        style={{ '--local-line': `${level * STEP_INDENT + STEP_INDENT / 2}px` } as CSSProperties}
      >
        <div ref={list} className={styles.list}>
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
    </div>
  );
}

function isStepDone(step: MessageNode, chatStatus: ChatStatus | undefined): boolean {
  if (chatStatus !== ChatStatus.Generating) return true;
  const isDone = (node: MessageNode) => readCallOf(node)?.status !== ToolCallStatus.Start;
  return readCallOf(step) ? isDone(step) : step.children.every(isDone);
}
