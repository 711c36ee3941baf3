import {
  getToolCallStatusBadge,
  getToolCallStepTitle,
  getToolCallTargetSummary,
  isTargetPath,
} from '#pages/base/tool-calls/describe-tool-call.ts';
import { StepTarget } from '#pages/content/steps/StepTarget.tsx';
import { toolKindIcons } from '#pages/icons/tool-kind-icons.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './ToolCallHeaderRow.module.css';
import { ToolStatusBadge } from './ToolStatusBadge.tsx';

/** Which tool ran, on what, and how it went. */
export function ToolCallHeaderRow({ data, language }: Pick<ToolCallViewProps, 'data' | 'language'>) {
  const target = getToolCallTargetSummary(data);
  const badge = <ToolStatusBadge status={getToolCallStatusBadge(data)} />;
  return (
    <div className={styles.row}>
      <span className={styles.tile}>
        <span className="tool-call-message-icon">{toolKindIcons[data.kind]}</span>
      </span>
      <div className={styles.lines}>
        <div className={styles.line}>
          <span className={styles.title}>{getToolCallStepTitle(data, language)}</span>
          {!target && badge}
        </div>
        {target && (
          <div className={styles.line}>
            <StepTarget text={target} isPath={isTargetPath(data, target)} className={styles.target} />
            {badge}
          </div>
        )}
      </div>
    </div>
  );
}
