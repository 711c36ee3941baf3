import { Radio as KitRadio, type RadioProps } from 'antd';
import clsx from 'clsx';
import styles from './Radio.module.css';

function SingleRadio({ className, ...rest }: RadioProps) {
  return <KitRadio {...rest} className={clsx(styles.radio, className)} />;
}

export const Radio = Object.assign(SingleRadio, { Group: KitRadio.Group });
