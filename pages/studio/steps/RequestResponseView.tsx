import { tIn } from '#pages/base/translate.ts';
import { ToolCodeText } from './frame/ToolCodeText.tsx';
import styles from './RequestResponseView.module.css';
import type { ToolCallViewProps } from './tool-call-view.ts';

/** What was asked and what came back, as it travelled: for tools without a view of their own. */
export function RequestResponseView({ data, language }: ToolCallViewProps) {
  return (
    <div className={styles.halves}>
      <h3>{tIn(language, 'tool_call_request')}</h3>
      <ToolCodeText text={data.argsText ?? JSON.stringify(data.args, null, 2)} language="json" />
      <h3>{tIn(language, 'tool_call_response')}</h3>
      <ToolCodeText text={data.resultText ?? JSON.stringify(data.result, null, 2)} language="json" />
    </div>
  );
}
