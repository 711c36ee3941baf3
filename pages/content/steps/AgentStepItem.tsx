import clsx from 'clsx';
import type { ReactNode } from 'react';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import { type Fields, recordsOf, textOf } from '#pages/base/read-fields.ts';
import {
  getToolCallStepTitle,
  getToolCallTargetSummary,
  isTargetPath,
  resolveToolCallName,
} from '#pages/base/tool-calls/describe-tool-call.ts';
import { readToolCall, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { toolKindIcons } from '#pages/icons/tool-kind-icons.tsx';
import { DiagramElement } from '../diagrams/DiagramElement.tsx';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import styles from './AgentStepItem.module.css';
import { toolCallStatusIcons } from './chat-status-visuals.tsx';
import { DeepThinkingBlock } from './DeepThinkingBlock.tsx';
import { SiteIcon } from './SiteIcon.tsx';
import { StepChip } from './StepChip.tsx';

interface AgentStepItemProps {
  readonly data: ChatMessage;
  /** The language of the chat. */
  readonly language?: string;
  /** Shows the step in detail; without it the step is no button. */
  readonly onOpen?: () => void;
  /** Shows one query of a web search with what it found; without it the queries are no buttons. */
  readonly onSelectQuery?: (message: ChatMessage) => void;
}

/** What stands in the thread for a tool call of the agent. */
export function AgentStepItem({ data, language, onOpen, onSelectQuery }: AgentStepItemProps) {
  const call = readToolCall(data.tool_call);
  if (!call) return null;
  const { args, result, status } = call;
  const title = getToolCallStepTitle(call, language);
  const icon = toolKindIcons[call.kind];

  if (call.isSubAgent) {
    return (
      <AgentLine onOpen={onOpen}>
        {toolCallStatusIcons[status ?? ToolCallStatus.Finished]}
        {resolveToolCallName(call, language)}
      </AgentLine>
    );
  }

  // Most tools look alike.
  const type: number | undefined = call.type;
  switch (type) {
    case ToolType.DeepThinking:
      return <DeepThinkingBlock data={call} language={language} />;
    case ToolType.TaskDone: {
      const summary = textOf(result, 'task_summary') || textOf(args, 'task_summary');
      return summary && <MessageMarkdown msg_id={data.msg_id}>{summary}</MessageMarkdown>;
    }
    case ToolType.CreateMCPProject:
      return <StepChip icon={icon} title={tIn(language, 'custom_mcp_tool_name')} status={status} />;
    case ToolType.RenderMermaid: {
      const code = textOf(args, 'mermaid_code');
      if (code) return <DiagramElement code={code} isOpen={false} />;
      break;
    }
    case ToolType.BatchSearchGoogle:
    case ToolType.BatchImageSearch: {
      const found = recordsOf(result.data);
      if (found.length === 0) break;
      return (
        <div className={styles.column}>
          {found.map((item, index) => (
            <StepChip
              // oxlint-disable-next-line react/no-array-index-key -- the same words may have been searched twice
              key={index}
              icon={icon}
              title={title}
              target={textOf(item, 'query')}
              status={status}
              onClick={onSelectQuery && (() => onSelectQuery(withOneQuery(data, call, item)))}
            />
          ))}
        </div>
      );
    }
    case ToolType.ExtractContentFromWebsites: {
      const pages = recordsOf(args.tasks).map((task) => textOf(task, 'url'));
      if (pages.length === 0) break;
      const chips = pages.map((url, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- a page may have been read twice
        <StepChip key={index} icon={<SiteIcon address={url} />} target={url} status={status} onClick={onOpen} />
      ));
      if (pages.length === 1) return chips;
      return <div className={clsx(styles.sites, pages.length > 4 && styles.many)}>{chips}</div>;
    }
    case undefined:
    default:
  }
  if (call.isAgent) return <AgentLine onOpen={onOpen}>{title}</AgentLine>;
  const target = getToolCallTargetSummary(call);
  return (
    <StepChip
      icon={icon}
      title={title}
      target={target}
      isPath={isTargetPath(call, target)}
      status={status}
      onClick={onOpen}
    />
  );
}

/** Another agent at work. */
function AgentLine({ onOpen, children }: Pick<AgentStepItemProps, 'onOpen'> & { readonly children: ReactNode }) {
  const className = clsx('tool-name', 'tool-agent-name', styles.agent);
  if (!onOpen) return <div className={className}>{children}</div>;
  return (
    <button type="button" className={className} onClick={onOpen}>
      {children}
    </button>
  );
}

/** The message as if the agent had searched for these words only: a call of its own, which doesn't change any more. */
function withOneQuery(data: ChatMessage, { call, type }: ToolCallViewData, item: Fields): ChatMessage {
  const tool_call = {
    ...call,
    tool_call_id: `${call.tool_call_id} ${textOf(item, 'query')}`,
    tool_type: type,
    tool_call_args: JSON.stringify({ queries: [{ query: item.query }] }),
    tool_call_result_data: JSON.stringify({ data: [item] }),
  };
  return { ...data, tool_call };
}
