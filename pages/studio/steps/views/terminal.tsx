import { textOf } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { CommandRun } from '../frame/CommandRun.tsx';
import { resultTextOf } from '../result-text.ts';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './terminal.module.css';

export function TerminalToolView({ data: { args, argsText, result, resultText }, isDefaultTab }: ToolCallViewProps) {
  return (
    <CommandRun
      command={argsText ?? textOf(args, 'command', 'bash_id')}
      output={resultText ?? textOf(result, 'stdout', 'output')}
      errors={textOf(result, 'stderr')}
      isTypedOut={isDefaultTab}
    />
  );
}

export const AptInstallView = (props: ToolCallViewProps) => (
  <PackageRun {...props} start="apt-get update && apt-get install -y" />
);

export const AptRemoveView = (props: ToolCallViewProps) => <PackageRun {...props} start="apt-get remove -y" />;

function PackageRun({ data, start, isDefaultTab }: ToolCallViewProps & { readonly start: string }) {
  const { args, argsText } = data;
  const tools = Array.isArray(args.tools) ? args.tools : [];
  const command = tools.length > 0 ? [start, ...tools].join(' ') : undefined;
  return <CommandRun command={argsText ?? command} output={resultTextOf(data)} isTypedOut={isDefaultTab} />;
}

export function SqlExecuteView({ data, isDefaultTab }: ToolCallViewProps) {
  const command = data.argsText ?? textOf(data.args, 'query');
  return <CommandRun command={command} output={resultTextOf(data)} isTypedOut={isDefaultTab} />;
}

export function ProcessNameView({ data: { args }, language }: ToolCallViewProps) {
  return (
    <p className={styles.process}>
      {tIn(language, 'process_name')}：{textOf(args, 'process_name', 'shell_id')}
    </p>
  );
}
