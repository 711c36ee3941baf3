import clsx from 'clsx';
import { useState, type KeyboardEvent, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { Hint } from '../hints/Hint.tsx';
import { Input } from './Input.tsx';
import { useTrailingCall } from '../buttons/use-trailing-call.ts';
import styles from './NumberStepper.module.css';

export interface NumberStepperProps {
  readonly value?: number;
  readonly defaultValue?: number;
  readonly min?: number;
  readonly max?: number;
  readonly step?: number;
  readonly disabled?: boolean;
  readonly onChange?: (value: number) => void;
  readonly placeholder?: string;
  /** Names the field to screen readers. */
  readonly label?: string;
  readonly className?: string;
  readonly decrementButtonClassName?: string;
  readonly inputClassName?: string;
  readonly incrementButtonClassName?: string;
  readonly minTips?: ReactNode;
  readonly maxTips?: ReactNode;
}

const REPORT_WAIT = 100;

/** A whole number within bounds. A burst of changes is reported once, with its last value. */
export function NumberStepper(props: NumberStepperProps) {
  const { value, min = 0, max = Number.MAX_SAFE_INTEGER, step = 1, disabled, onChange } = props;
  const [ownValue, setOwnValue] = useState(value ?? props.defaultValue ?? 1);
  const [unreported, setUnreported] = useState<number>();
  const [typed, setTyped] = useState<string>();
  const report = useTrailingCall(REPORT_WAIT);
  const current = unreported ?? value ?? ownValue;

  const commit = (wanted: number) => {
    const result = Math.min(Math.max(wanted, min), max);
    setOwnValue(result);
    setUnreported(result);
    report(() => {
      setUnreported(undefined);
      onChange?.(result);
    });
  };

  const applyTyped = () => {
    if (typed === undefined) return;
    setTyped(undefined);
    commit(Number(typed));
  };

  const stepTo = (candidate: number) => {
    if (!disabled && candidate >= min && candidate <= max) commit(candidate);
  };

  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === 'Enter') event.currentTarget.blur();
  };

  return (
    <div className={clsx(styles.row, props.className)}>
      <StepButton
        label={t('decrease')}
        tip={props.minTips}
        isOff={disabled || current <= min}
        className={props.decrementButtonClassName}
        onPress={() => stepTo(current - step)}
      />
      <Input
        value={typed ?? String(current)}
        disabled={disabled}
        inputMode="numeric"
        aria-label={props.label}
        placeholder={props.placeholder}
        className={clsx(styles.field, props.inputClassName)}
        onChange={(event) => /^\d*$/.test(event.target.value) && setTyped(event.target.value)}
        onBlur={applyTyped}
        onKeyDown={handleKey}
      />
      <StepButton
        label={t('increase')}
        tip={props.maxTips}
        isOff={disabled || current >= max}
        isPlus
        className={props.incrementButtonClassName}
        onPress={() => stepTo(current + step)}
      />
    </div>
  );
}

interface StepButtonProps {
  readonly label: string;
  readonly tip?: ReactNode;
  readonly isOff?: boolean;
  readonly isPlus?: boolean;
  readonly className?: string;
  readonly onPress: () => void;
}

function StepButton({ label, tip, isOff, isPlus, className, onPress }: StepButtonProps) {
  return (
    <Hint text={tip}>
      <button
        type="button"
        aria-label={label}
        aria-disabled={isOff}
        className={clsx(styles.button, className)}
        onClick={isOff ? undefined : onPress}
      >
        <svg width="32" height="33" viewBox="0 0 32 33" fill="none" aria-hidden="true">
          <rect x=".5" y="1" width="31" height="31" rx="7.5" stroke="var(--border_default)" />
          <path d={isPlus ? 'M11 16h10v1H11zM15.5 11.5h1v10h-1z' : 'M11 16h10v1H11z'} fill="currentColor" />
        </svg>
      </button>
    </Hint>
  );
}
