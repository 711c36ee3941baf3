import { Checkbox as KitCheckbox, type CheckboxProps } from 'antd';
import clsx from 'clsx';
import './Checkbox.css';

export function Checkbox({ className, ...rest }: CheckboxProps) {
  return <KitCheckbox {...rest} className={clsx('kvd-agent-checkbox', className)} />;
}
