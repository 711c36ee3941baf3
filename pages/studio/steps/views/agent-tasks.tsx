import { parseCronExpression } from '#pages/base/formatting/cron-schedule.ts';
import { fileEmoji } from '#pages/base/files/file-kind.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { recordsOf, textOf } from '#pages/base/read-fields.ts';
import { getToolTypeDisplayName } from '#pages/base/tool-calls/describe-tool-call.ts';
import { toolTypeFromName } from '#pages/base/tool-calls/tool-types.ts';
import { tIn } from '#pages/base/translate.ts';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { TitledBox } from '../frame/TitledBox.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './agent-tasks.module.css';

// What the agent notes for itself, and what its helpers hand to each other.

export function TodoListView({ data: { args, result, resultText } }: ToolCallViewProps) {
  const todos = [result.todos, result.data, args.todos, args.data].find((list) => Array.isArray(list));
  if (!todos) return resultText && <p className={styles.quiet}>{resultText}</p>;
  return (
    <ul className={styles.todos}>
      {recordsOf(todos).map((todo, index) => {
        const isDone = todo.status === 'completed';
        return (
          <li key={index} className={isDone ? styles.done : undefined}>
            <Checkbox checked={isDone} disabled aria-label={textOf(todo, 'content')} />
            <div>
              <p className={styles.todo}>{textOf(todo, 'content')}</p>
              {textOf(todo, 'details') && <p className={styles.details}>{textOf(todo, 'details')}</p>}
            </div>
          </li>
        );
      })}
    </ul>
  );
}

export function PlanView({ data: { args, result, resultText } }: ToolCallViewProps) {
  const plan = resultText ?? textOf(result, 'task_summary');
  return <ToolCodeText text={`${textOf(args, 'prompt')}\n${plan}`} />;
}

export function ResearcherPromptView({ data: { args, argsText } }: ToolCallViewProps) {
  return <p className={styles.text}>{argsText ?? textOf(args, 'prompt')}</p>;
}

export function TaskStepView({ data: { args, argsText } }: ToolCallViewProps) {
  return <FilePreviewTabs text={argsText ?? textOf(args, 'task_step')} />;
}

export function ReportWriterView({ data: { result, resultText }, language }: ToolCallViewProps) {
  if (resultText !== undefined) return <ToolCodeText text={resultText} />;
  const summary = textOf(result, 'task_summary');
  const files = recordsOf(result.key_files);
  return (
    <>
      {summary && (
        <>
          <h3 className={styles.heading}>{tIn(language, 'task_description')}</h3>
          <FilePreviewTabs text={summary} />
        </>
      )}
      {files.length > 0 && <h3 className={styles.heading}>{tIn(language, 'key_files')}</h3>}
      {files.map((file, index) => (
        <div key={index} className={styles.file}>
          {fileEmoji(textOf(file, 'file_path'))} {baseName(textOf(file, 'file_path'))}
          <p className={styles.details}>{textOf(file, 'description')}</p>
        </div>
      ))}
    </>
  );
}

export function ReflectView({ data: { args, result }, language }: ToolCallViewProps) {
  const points = textOf(args, 'improvement_points') || textOf(result, 'improvement_points');
  const explanation = textOf(args, 'explanation') || textOf(result, 'explanation');
  if (args.need_improve ?? result.need_improve) {
    return (
      <>
        <h3 className={styles.heading}>{tIn(language, 'need_to_improve')}</h3>
        <FilePreviewTabs text={points} />
      </>
    );
  }
  const reflection = [points, explanation].filter(Boolean).join('\n');
  return <p className={styles.quiet}>{reflection || tIn(language, 'current_task_no_need_to_improve')}</p>;
}

export function ThoughtView({ data: { args } }: ToolCallViewProps) {
  return <p className={styles.text}>{textOf(args, 'thought')}</p>;
}

export function AgentMessageView({ data: { args }, language }: ToolCallViewProps) {
  const name = textOf(args, 'target_agent');
  const type = toolTypeFromName(name);
  return (
    <TitledBox title={`${tIn(language, 'message_to')}${type ? getToolTypeDisplayName(type, language) : name}`}>
      <FilePreviewTabs text={textOf(args, 'message')} />
    </TitledBox>
  );
}

export function CronJobView({ data: { result } }: ToolCallViewProps) {
  const expression = textOf(result, 'cron_expression');
  if (!result.cron_job_id || !expression) return null;
  return (
    <p className={styles.text}>
      {textOf(result, 'job_instruction')} ({parseCronExpression(expression).readableExpression})
    </p>
  );
}
