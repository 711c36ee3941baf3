import clsx from 'clsx';
import { isValidElement, type ChangeEvent } from 'react';
import { Checkbox as KitCheckbox } from 'antd';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Radio } from '#pages/ui/fields/Radio.tsx';
import { MessageImage } from '../pictures/MessageImage.tsx';
import { valueOf } from './form-answers.ts';
import { useField } from './form-context.ts';
import { contentsOf, type WidgetProps } from './widget-props.ts';

interface FieldProps<Value> extends WidgetProps {
  readonly name?: string;
  readonly value?: Value;
  readonly onChange?: (value: Value) => void;
  readonly disabled?: boolean;
}

export function GenuiRadioGroup(props: FieldProps<string>) {
  const { value, onChange, disabled, name } = useField(props, '');
  const hasImages = contentsOf(props.children).some(
    (child) => isValidElement<{ src?: string }>(child) && child.props.src,
  );
  return (
    // Its name is no HTML name: two forms may ask the same.
    <Radio.Group
      aria-label={name}
      value={value}
      disabled={disabled}
      onChange={(event) => onChange?.(String(event.target.value))}
      className={clsx(
        'genui-radio-group',
        `genui-radio-group--${hasImages ? 'with-images' : 'text-only'}`,
        props.className,
      )}
    >
      <div className="genui-radio-group__options">{props.children}</div>
    </Radio.Group>
  );
}

interface OptionProps extends WidgetProps {
  readonly src?: string;
  readonly alt?: string;
}

export function GenuiRadio({ node, src, alt, className, children }: OptionProps) {
  const value = node && valueOf(node);
  return (
    <div className={clsx('genui-radio-item-wrapper', src && 'genui-radio-item-wrapper--with-image')}>
      {src && <MessageImage src={src} alt={alt ?? value} className="genui-radio-image" />}
      <Radio value={value} className={clsx('genui-radio-item', className)}>
        {children}
      </Radio>
    </div>
  );
}

export function GenuiCheckboxGroup(props: FieldProps<readonly string[]>) {
  const { value, onChange, disabled, name } = useField(props, []);
  return (
    <KitCheckbox.Group
      value={typeof value === 'string' ? [value] : value && [...value]}
      disabled={disabled}
      onChange={(chosen) => onChange?.(chosen)}
      className={clsx('genui-checkbox-group', props.className)}
    >
      <fieldset aria-label={name} className="genui-checkbox-group__options">
        {props.children}
      </fieldset>
    </KitCheckbox.Group>
  );
}

export function GenuiCheckbox({ node, className, children }: WidgetProps) {
  return (
    <Checkbox value={node && valueOf(node)} className={clsx('genui-checkbox-item', className)}>
      {children}
    </Checkbox>
  );
}

interface TextFieldProps extends FieldProps<string> {
  readonly placeholder?: string;
  readonly readOnly?: boolean;
}

function useTextField({ placeholder = '', readOnly, ...props }: TextFieldProps) {
  const { value, onChange, disabled, name } = useField(props, '');
  return {
    'aria-label': name || placeholder,
    name,
    value,
    placeholder,
    disabled,
    readOnly,
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => onChange?.(event.target.value),
  };
}

export function GenuiInput(props: TextFieldProps) {
  return <Input {...useTextField(props)} className={clsx('genui-input', props.className)} />;
}

export function GenuiTextarea(props: TextFieldProps) {
  return <Input.TextArea {...useTextField(props)} rows={4} className={clsx('genui-textarea', props.className)} />;
}
