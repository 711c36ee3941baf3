import { Tooltip } from 'antd';
import clsx from 'clsx';
import { useState, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { moveByArrowKey } from './move-by-arrow-key.ts';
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

  const choose = (option: SegmentedButtonOption<Value>) => {
    if (option.disabled || option.value === current) return;
    setOwnValue(option.value);
    onChange?.(option.value);
  };

  return (
    <div
      role="radiogroup"
      aria-label={props.label}
      className={clsx(styles.segmentedButton, props.className)}
      onKeyDown={(event) => moveByArrowKey(event, '[role="radio"]')}
    >
      {options.map((option) => (
        <Option
          key={option.value}
          option={option}
          isCurrent={option.value === current}
          onChoose={() => choose(option)}
        />
      ))}
    </div>
  );
}

interface OptionProps {
  readonly option: SegmentedButtonOption<string | number>;
  readonly isCurrent: boolean;
  readonly onChoose: () => void;
}

function Option({ option, isCurrent, onChoose }: OptionProps) {
  const { icon, label, disabled, hoverCard } = option;
  const button = (
    <button
      type="button"
      role="radio"
      aria-checked={isCurrent}
      aria-disabled={disabled}
      aria-label={option.name}
      tabIndex={isCurrent ? 0 : -1}
      className={clsx(styles.option, disabled && styles.disabled)}
      onClick={onChoose}
    >
      {icon && <span className={styles.icon}>{icon}</span>}
      {label !== undefined && <span className={styles.label}>{label}</span>}
    </button>
  );
  return (
    <div className={clsx(styles.optionWrapper, isCurrent && styles.selected)}>
      {disabled ? <Tooltip title={t('scenario_query_not_support')}>{button}</Tooltip> : button}
      {hoverCard && !disabled && <div className={styles.hoverCard}>{hoverCard}</div>}
    </div>
  );
}
