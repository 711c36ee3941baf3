import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { textOf } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './NothingToShow.module.css';

/** In place of what a step brings: either it is still to come, or there was none. */
export function NothingToShow({ data: { status, result }, language }: Pick<ToolCallViewProps, 'data' | 'language'>) {
  // The panel has said already what went wrong.
  if (textOf(result, 'error')) return null;
  return (
    <p className={styles.quiet}>{tIn(language, status === ToolCallStatus.Start ? 'loading' : 'gallery_no_data')}</p>
  );
}
