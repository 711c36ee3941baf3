import type { ReactNode } from 'react';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import styles from './ToolChoice.module.css';

export interface OfferedTool<Value> {
  readonly value: Value;
  readonly label: ReactNode;
  readonly description?: string;
}

interface ToolChoiceProps<Value> {
  readonly title: string;
  readonly tools: readonly OfferedTool<Value>[];
  readonly chosen: readonly Value[];
  readonly onChange: (chosen: Value[]) => void;
  /** Chosen for good. */
  readonly fixed?: readonly Value[];
  /** Stands beside the title. */
  readonly extra?: ReactNode;
  /** Stands in place of the list when there is none. */
  readonly empty?: ReactNode;
}

/** Tools to tick, one by one or all at once. */
export function ToolChoice<Value extends string | number>(props: ToolChoiceProps<Value>) {
  const { title, tools, chosen, onChange, fixed = [], extra, empty } = props;
  const listed = tools.map(({ value }) => value);
  const isAll = listed.length > 0 && listed.every((value) => chosen.includes(value));
  /** What nobody sees here isn't changed here. */
  const unlisted = chosen.filter((value) => !listed.includes(value));
  const setAll = (values: readonly Value[]) => onChange([...new Set([...unlisted, ...fixed, ...values])]);
  const others = (value: Value) => chosen.filter((one) => one !== value);
  return (
    <fieldset className={styles.choice} aria-label={title}>
      <div className={styles.title}>
        <Checkbox
          checked={isAll}
          indeterminate={!isAll && chosen.length > 0}
          disabled={tools.length === 0}
          onChange={() => setAll(isAll ? [] : listed)}
        >
          {title}
        </Checkbox>
        {extra}
      </div>
      <div className={styles.list}>
        {tools.length === 0 && <div className={styles.empty}>{empty}</div>}
        {tools.map(({ value, label, description }) => (
          <Checkbox
            key={value}
            className={styles.tool}
            checked={chosen.includes(value)}
            disabled={fixed.includes(value) && chosen.includes(value)}
            onChange={({ target }) => onChange(target.checked ? [...chosen, value] : others(value))}
          >
            <span className={styles.label}>{label}</span>
            {description && (
              <Hint text={description}>
                <span className={styles.description}>{description}</span>
              </Hint>
            )}
          </Checkbox>
        ))}
      </div>
    </fieldset>
  );
}
