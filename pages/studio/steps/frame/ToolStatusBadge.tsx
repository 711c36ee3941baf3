import type { getToolCallStatusBadge } from '#pages/base/tool-calls/describe-tool-call.ts';
import { Icon } from '#pages/icons/Icon.tsx';
import styles from './ToolStatusBadge.module.css';

type Status = ReturnType<typeof getToolCallStatusBadge>;

const LINES: Readonly<Record<Status, string>> = {
  success: 'M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M8 12.3l2.8 2.8L16 9.5',
  processing: 'M12 2a10 10 0 1 0 10 10',
  error: 'M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M8.5 8.5l7 7M15.5 8.5l-7 7',
};

/** How a step went, beside its title, which says it in words. */
export function ToolStatusBadge({ status }: { readonly status: Status }) {
  return (
    <span className={styles[status]}>
      <Icon box={14} lines={LINES[status]} />
    </span>
  );
}
