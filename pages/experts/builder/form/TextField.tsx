import { memo } from 'react';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import type { ExpertConfigFormProps } from './ExpertConfigForm.tsx';

interface TextFieldProps extends Pick<ExpertConfigFormProps, 'onChange' | 'disabled'> {
  readonly field: 'name' | 'description' | 'instructions';
  readonly value: string;
  readonly label: string;
  readonly placeholder: string;
  /** In characters. */
  readonly limit: number;
  /** Without it there is one line. */
  readonly rows?: number;
  readonly isRequired?: boolean;
}

/** One text about the expert. It is drawn again only when it changes: instructions can be as long as a booklet. */
export const TextField = memo(function TextField({ field, rows, limit, isRequired, ...props }: TextFieldProps) {
  const id = `expert-${field}`;
  const box = {
    id,
    value: props.value,
    placeholder: props.placeholder,
    maxLength: limit,
    showCount: true,
    disabled: props.disabled,
    'aria-required': isRequired,
    onChange: ({ target }: { target: { value: string } }) => props.onChange({ [field]: target.value }),
  };
  return (
    <FormItem label={props.label} htmlFor={id} required={isRequired}>
      {rows ? <Input.TextArea {...box} rows={rows} /> : <Input {...box} />}
    </FormItem>
  );
});
