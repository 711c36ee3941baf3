import type { PayloadAction } from '@reduxjs/toolkit';

/** Makes reducers that put their payload into one field: `const set = setFieldOf<State>()`, then `set('isOpen')`. */
export function setFieldOf<State>() {
  return <Field extends keyof State>(field: Field) =>
    (state: State, { payload }: PayloadAction<State[Field]>): void => {
      state[field] = payload;
    };
}
