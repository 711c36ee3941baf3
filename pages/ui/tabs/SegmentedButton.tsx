import { Tooltip } from 'antd';
import clsx from 'clsx';
import { useId, useState, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import styles from './SegmentedButton.module.css';

export interface SegmentedButtonOption<Value> {
  readonly value: Value;
  readonly label?: ReactNode;
  readonly icon?: ReactNode;
  /** Names an option without a text to screen readers. */
  readonly name?: string;
  readonly disabled?: boolean;
  /** Shown below the option while the pointer is over it. */
  readonly hoverCard?: ReactNode;
}

export interface SegmentedButtonProps<Value> {
  readonly options: readonly SegmentedButtonOption<Value>[];
  readonly value?: Value;
  readonly defaultValue?: Value;
  readonly onChange?: (value: Value) => void;
  readonly className?: string;
  /** Names the row to screen readers. */
  readonly label?: string;
}

/** A row of options of which one is chosen. */
export function SegmentedButton<Value extends string | number>(props: SegmentedButtonProps<Value>) {
  const { options, onChange } = props;
  const [ownValue, setOwnValue] = useState(props.defaultValue ?? options[0]?.value);
  const current = props.value ?? ownValue;

  const group = useId();

  const choose = (value: Value) => {
    setOwnValue(value);
    onChange?.(value);
  };

  return (
    <div role="radiogroup" aria-label={props.label} className={clsx(styles.segmentedButton, props.className)}>
      {options.map((option) => (
        <Option
          key={option.value}
          option={option}
          group={group}
          isCurrent={option.value === current}
          onChoose={() => choose(option.value)}
        />
      ))}
    </div>
  );
}

interface OptionProps {
  readonly option: SegmentedButtonOption<string | number>;
  readonly group: string;
  readonly isCurrent: boolean;
  readonly onChoose: () => void;
}

function Option({ option, group, isCurrent, onChoose }: OptionProps) {
  const { icon, label, disabled, hoverCard } = option;
  const choice = (
    <label className={clsx(styles.option, disabled && styles.disabled)}>
      <input
        type="radio"
        name={group}
        aria-label={option.name}
        checked={isCurrent}
        disabled={disabled}
        className={styles.radio}
        onChange={onChoose}
      />
      {icon && <span className={styles.icon}>{icon}</span>}
      {label !== undefined && <span className={styles.label}>{label}</span>}
    </label>
  );
  return (
    <div className={clsx(styles.optionWrapper, isCurrent && styles.selected)}>
      {disabled ? <Tooltip title={t('scenario_query_not_support')}>{choice}</Tooltip> : choice}
      {hoverCard && !disabled && <div className={styles.hoverCard}>{hoverCard}</div>}
    </div>
  );
}
