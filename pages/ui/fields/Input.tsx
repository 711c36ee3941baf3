import { Input as KitInput, type InputProps, type InputRef } from 'antd';
import type { PasswordProps, TextAreaProps as KitTextAreaProps } from 'antd/es/input';
import type { TextAreaRef } from 'antd/es/input/TextArea';
import clsx from 'clsx';
import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react';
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

function TextArea({ ref, bordered = true, className, ...rest }: TextAreaProps) {
  const look = bordered ? styles.textAreaInput : styles.textAreaInputNoBorder;
  const area = useRef<TextAreaRef>(null);
  useImperativeHandle(ref, () => area.current!, []);
  useLayoutEffect(() => {
    const field = area.current?.resizableTextArea?.textArea;
    if (field) keepUndoGroups(field);
  }, []);
  return <KitInput.TextArea {...rest} ref={area} className={clsx(look, className)} />;
}

/**
 * React repeats each letter in the field's default text, a node of its own in the document. Its exchange would end what
 * Ctrl+Z takes back in one go.
 */
function keepUndoGroups(field: HTMLTextAreaElement): void {
  Object.defineProperty(field, 'defaultValue', { get: () => field.value, set: () => {}, configurable: true });
}

export const Input = Object.assign(SingleLineInput, { Password, TextArea });
