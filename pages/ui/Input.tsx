import { Input as KitInput, type InputProps, type InputRef } from 'antd';
import type { PasswordProps, TextAreaProps as KitTextAreaProps } from 'antd/es/input';
import type { TextAreaRef } from 'antd/es/input/TextArea';
import clsx from 'clsx';
import type { Ref } from 'react';
import styles from './Input.module.css';

function SingleLineInput({ className, ...rest }: InputProps & { readonly ref?: Ref<InputRef> }) {
  return <KitInput {...rest} className={clsx(styles.input, className)} />;
}

function Password({ className, ...rest }: PasswordProps) {
  return <KitInput.Password {...rest} className={clsx(styles.input, className)} />;
}

export interface TextAreaProps extends Omit<KitTextAreaProps, 'bordered'> {
  readonly bordered?: boolean;
  readonly ref?: Ref<TextAreaRef>;
}

function TextArea({ bordered = true, className, ...rest }: TextAreaProps) {
  const look = bordered ? styles.textAreaInput : styles.textAreaInputNoBorder;
  return <KitInput.TextArea {...rest} className={clsx(look, className)} />;
}

export const Input = Object.assign(SingleLineInput, { Password, TextArea });
