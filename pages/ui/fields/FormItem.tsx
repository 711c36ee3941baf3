import { Form, type FormItemProps as KitFormItemProps } from 'antd';
import clsx from 'clsx';
import type { CSSProperties } from 'react';
import './FormItem.css';

export interface FormItemProps extends KitFormItemProps {
  readonly labelClassName?: string;
  readonly labelStyle?: CSSProperties;
  /** Where the red star of a required field stands. */
  readonly requiredPosition?: 'before' | 'after';
  readonly showOnlyLatestError?: boolean;
}

export function FormItem(props: FormItemProps) {
  const { label, labelClassName, labelStyle, requiredPosition = 'after', showOnlyLatestError = true, ...rest } = props;
  const isStarAfter = requiredPosition === 'after';
  const isRequired =
    rest.required === true || rest.rules?.some((rule) => typeof rule === 'object' && rule.required === true);
  // The field itself is marked as required for screen readers.
  const star = isRequired && (
    <span aria-hidden="true" className={`custom-form-item-star-${isStarAfter ? 'after' : 'before'}`}>
      *
    </span>
  );
  return (
    <Form.Item
      {...rest}
      validateFirst={showOnlyLatestError}
      className={clsx('custom-form-item', rest.className)}
      label={
        label !== undefined && (
          <span className={labelClassName} style={labelStyle}>
            {!isStarAfter && star}
            {label}
            {isStarAfter && star}
          </span>
        )
      }
    />
  );
}
