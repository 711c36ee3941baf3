import { createElement, useEffect, useState } from 'react';
import { textOf } from '#pages/base/read-fields.ts';
import { errorForUser } from '#pages/base/tool-calls/refusals.ts';
import { LazyLibrary, useLibrary } from '#pages/content/lazy-library.ts';
import { FieldsView } from './fields/FieldsView.tsx';
import { NothingToShow } from './frame/NothingToShow.tsx';
import { ToolCallBaseWrapper } from './frame/ToolCallBaseWrapper.tsx';
import { ToolCallHeaderRow } from './frame/ToolCallHeaderRow.tsx';
import { RequestResponseView } from './RequestResponseView.tsx';
import { findStepView, TYPED_OUT, type StepView } from './step-views.ts';
import styles from './ToolCallDetailPanel.module.css';
import { ToolCallErrorBoundary } from './ToolCallErrorBoundary.tsx';
import type { ToolCallViewProps } from './tool-call-view.ts';

const NO_VIEW = new LazyLibrary(() => Promise.resolve(undefined));

/**
 * One step of the agent, as its tool's own view shows it. Until that view is loaded the step before stays; where it
 * can't be loaded, request and response stand in its place.
 */
export function ToolCallDetailPanel(props: ToolCallViewProps) {
  const { data, isGrowing, language } = props;
  const own = findStepView(data);
  const loaded = useLibrary<StepView | undefined>(own ?? NO_VIEW);
  const common = data.isNameBased ? FieldsView : RequestResponseView;
  const [missing, setMissing] = useState<typeof own>();
  useEffect(() => void own?.load().then((library) => library ?? setMissing(own)), [own]);
  const view = loaded ?? (own && own !== missing ? undefined : common);

  const [shown, setShown] = useState<StepProps>();
  const isShown =
    shown?.data === data && shown.isGrowing === isGrowing && shown.language === language && shown.view === view;
  if (view && !isShown) setShown({ ...props, view });
  return shown && <Step key={shown.data.call.tool_call_id} {...shown} />;
}

interface StepProps extends ToolCallViewProps {
  readonly view: StepView;
}

function Step({ data, language, isDefaultTab, isGrowing, view }: StepProps) {
  const isTypedOut = isDefaultTab && !data.isNameBased && data.type !== undefined && TYPED_OUT.has(data.type);
  const hasBegun = !isGrowing || Object.keys(data.args).length > 0;
  const error = textOf(data.result, 'error');
  return (
    <ToolCallBaseWrapper title={<ToolCallHeaderRow data={data} language={language} />}>
      {error && <output className={styles.error}>{errorForUser(error, language)}</output>}
      {hasBegun && (
        <ToolCallErrorBoundary data={data} language={language}>
          {createElement(view, { data, language, isDefaultTab: isTypedOut, isGrowing })}
        </ToolCallErrorBoundary>
      )}
      <div className={styles.nothing}>
        <NothingToShow data={data} language={language} />
      </div>
    </ToolCallBaseWrapper>
  );
}
