import { Checkbox as KitCheckbox, type CheckboxProps, type CheckboxRef } from 'antd';
import clsx from 'clsx';
import type { Ref } from 'react';
import './Checkbox.css';

export function Checkbox({ className, ...rest }: CheckboxProps & { readonly ref?: Ref<CheckboxRef> }) {
  return <KitCheckbox {...rest} className={clsx('kvd-agent-checkbox', className)} />;
}
