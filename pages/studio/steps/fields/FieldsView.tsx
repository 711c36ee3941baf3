import { tIn } from '#pages/base/translate.ts';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { FieldSection } from './FieldSection.tsx';
import styles from './fields.module.css';

const ABOUT_THE_AGENT = ['model', 'subagent_type', 'resume'];

/** Request and response as a list of their fields: for sub-agents, tools of connectors, and tools that are called by name. */
export function FieldsView({ data, language }: ToolCallViewProps) {
  const asked = Object.entries(data.args).filter(([name]) => !ABOUT_THE_AGENT.includes(name));
  return (
    <div className={styles.sections}>
      <FieldSection
        title={tIn(language, 'tool_call_request')}
        fields={asked}
        text={data.argsText}
        language={language}
      />
      <FieldSection
        title={tIn(language, 'tool_call_response')}
        fields={Object.entries(data.result)}
        text={data.resultText}
        language={language}
      />
    </div>
  );
}
