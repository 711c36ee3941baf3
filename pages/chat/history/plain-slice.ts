import type {
  ActionCreatorWithOptionalPayload,
  ActionCreatorWithoutPayload,
  ActionCreatorWithPayload,
  UnknownAction,
} from '@reduxjs/toolkit';
import { createAction } from '@reduxjs/toolkit';

type Change<State> = (state: Readonly<State>, payload: never) => Readonly<State>;

type ActionCreator<Found> = Found extends (state: never, ...rest: infer Rest) => unknown
  ? Rest extends []
    ? ActionCreatorWithoutPayload
    : Rest extends [infer Payload]
      ? ActionCreatorWithPayload<Payload>
      : Rest extends [(infer Payload)?]
        ? ActionCreatorWithOptionalPayload<Payload>
        : never
  : never;

/**
 * A slice whose changes make the new state themselves. Drafts and the freezing after them cost a chat of thousands of
 * messages a millisecond for each of the fifty chunks that arrive in a second.
 */
export function createPlainSlice<State, Changes extends Record<string, Change<State>>>(
  name: string,
  initialState: State,
  changes: Changes,
) {
  // A key with a slash is the whole type of an action that other slices answer too.
  const typeOf = (key: string) => (key.includes('/') ? key : `${name}/${key}`);
  const byType = new Map(Object.entries(changes).map(([key, change]) => [typeOf(key), change]));
  const actions = Object.fromEntries(Object.keys(changes).map((key) => [key, createAction(typeOf(key))]));
  return {
    actions: actions as unknown as { [Key in keyof Changes]: ActionCreator<Changes[Key]> },
    reducer: (state: State = initialState, action: UnknownAction): State =>
      byType.get(action.type)?.(state, action['payload'] as never) ?? state,
  };
}
