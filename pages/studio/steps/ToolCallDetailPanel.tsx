import { createElement, memo, Suspense, useDeferredValue } from 'react';
import { textOf } from '#pages/base/read-fields.ts';
import { FieldsView } from './fields/FieldsView.tsx';
import { ToolCallBaseWrapper } from './frame/ToolCallBaseWrapper.tsx';
import { ToolCallHeaderRow } from './frame/ToolCallHeaderRow.tsx';
import { RequestResponseView } from './RequestResponseView.tsx';
import { findStepView, TYPED_OUT } from './step-views.ts';
import styles from './ToolCallDetailPanel.module.css';
import { ToolCallErrorBoundary } from './ToolCallErrorBoundary.tsx';
import type { ToolCallViewProps } from './tool-call-view.ts';

/** One step of the agent, as its tool's own view shows it. Until that view is loaded the step before stays. */
export function ToolCallDetailPanel(props: ToolCallViewProps) {
  const step = useDeferredValue(props);
  return (
    <Suspense>
      <Step key={step.data.call.tool_call_id} {...step} />
    </Suspense>
  );
}

/** Drawn once for each change, although its surroundings are drawn twice. */
const Step = memo(function Step({ data, language, isDefaultTab, isGrowing }: ToolCallViewProps) {
  const view = findStepView(data) ?? (data.isNameBased ? FieldsView : RequestResponseView);
  const isTypedOut = isDefaultTab && !data.isNameBased && data.type !== undefined && TYPED_OUT.has(data.type);
  const hasBegun = !isGrowing || Object.keys(data.args).length > 0;
  const error = textOf(data.result, 'error');
  return (
    <ToolCallBaseWrapper title={<ToolCallHeaderRow data={data} language={language} />}>
      {error && <output className={styles.error}>{error}</output>}
      {hasBegun && (
        <ToolCallErrorBoundary data={data} language={language}>
          {createElement(view, { data, language, isDefaultTab: isTypedOut, isGrowing })}
        </ToolCallErrorBoundary>
      )}
    </ToolCallBaseWrapper>
  );
});
