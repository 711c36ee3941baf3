import { Select as KitSelect, type SelectProps } from 'antd';
import clsx from 'clsx';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import styles from './Select.module.css';

export function Select<Value>({ className, popupClassName, ...rest }: SelectProps<Value>) {
  return (
    <KitSelect<Value>
      {...rest}
      allowClear={false}
      suffixIcon={<ChevronIcon className={styles.arrow} />}
      className={clsx(styles.select, className)}
      classNames={{ popup: { root: clsx(styles.selectPopup, popupClassName) } }}
    />
  );
}
