import { NothingToShow } from './frame/NothingToShow.tsx';
import { ToolCodeText } from './frame/ToolCodeText.tsx';
import { resultTextOf } from './result-text.ts';
import type { ToolCallViewProps } from './tool-call-view.ts';

/** What came back, as it is. */
export function ResultTextView(props: ToolCallViewProps) {
  const { data } = props;
  const text = resultTextOf(data);
  if (!text) return <NothingToShow {...props} />;
  return <ToolCodeText text={text} language={data.resultText === undefined ? 'json' : undefined} />;
}
