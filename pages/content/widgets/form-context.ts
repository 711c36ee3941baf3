import { createContext, useContext } from 'react';
import { type Answers, oneLine } from './form-answers.ts';

type Answer = Answers[string];

interface FormAround {
  readonly answers: Answers;
  readonly isLocked: boolean;
  readonly answer: (name: string, value: Answer) => void;
}

/** The form around its fields; there is none around fields that stand alone. */
export const FormContext = createContext<FormAround | undefined>(undefined);

interface FieldProps<Value> {
  readonly name?: string;
  readonly value?: Value;
  readonly onChange?: (value: Value) => void;
  readonly disabled?: boolean;
}

/** What a field shows and whom it tells: in a form the form decides, whatever the message says. */
export function useField<Value extends Answer>(props: FieldProps<Value>, empty: Value): FieldProps<Value> {
  const form = useContext(FormContext);
  const name = oneLine(props.name);
  if (!form || !name) return props;
  return {
    name,
    value: Object.hasOwn(form.answers, name) ? (form.answers[name] as Value) : empty,
    disabled: form.isLocked,
    onChange: (value) => form.answer(name, value),
  };
}
