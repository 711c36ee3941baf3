import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { Switch } from './Switch.tsx';
import styles from './SwitchRow.module.css';

interface SwitchRowProps {
  readonly name: ReactNode;
  /** What is wrong with it. */
  readonly fault?: string | undefined;
  readonly isOn: boolean;
  readonly isDisabled?: boolean;
}

/** The label of a menu item that switches something: the item is the button, the switch only shows the state. */
export function SwitchRow({ name, fault, isOn, isDisabled }: SwitchRowProps) {
  return (
    <span className={styles.row}>
      <span className={styles.name}>{name}</span>
      {fault && <small className={styles.fault}>{fault}</small>}
      <span className={styles.state}>{t(isOn ? 'switched_on' : 'switched_off')}</span>
      <span inert>
        <Switch size="small" checked={isOn} disabled={isDisabled} />
      </span>
    </span>
  );
}
