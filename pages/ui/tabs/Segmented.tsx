import { Segmented as KitSegmented, type SegmentedProps } from 'antd';
import clsx from 'clsx';
import styles from './Segmented.module.css';

/** Switches between views that stand side by side. */
export function Segmented<Value>({ className, ...rest }: SegmentedProps<Value>) {
  return (
    <KitSegmented<Value>
      {...rest}
      // The options inside take the focus.
      tabIndex={-1}
      className={clsx(styles.segmented, className, rest.shape === 'round' && styles.round)}
    />
  );
}
