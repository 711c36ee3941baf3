import { recordsOf, textOf } from '#pages/base/read-fields.ts';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import { ResultTextView } from '../ResultTextView.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { readMatches } from './file-results.ts';

/** Files by their names, and what was found in them. */
export function FoundFilesView(props: ToolCallViewProps) {
  const { result } = props.data;
  const found = readMatches(props.data);
  if (found) return <ToolCodeText text={found} language="plaintext" />;
  return found === '' || result.total_matches === 0 ? <NothingToShow {...props} /> : <ResultTextView {...props} />;
}

export function WorkspaceListView(props: ToolCallViewProps) {
  const names = recordsOf(props.data.result).map((entry) => textOf(entry, 'name'));
  if (names.length === 0) return <ResultTextView {...props} />;
  return <ToolCodeText text={names.join('\n')} language="plaintext" />;
}
