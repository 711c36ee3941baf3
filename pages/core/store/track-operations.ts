import type { ActionReducerMapBuilder } from '@reduxjs/toolkit';
import type { AppThunk } from './app-thunk.ts';

interface Tracked<Key extends string> {
  loading: Record<Key, boolean>;
  error: Partial<Record<Key, unknown>>;
}

/** Keeps a slice's `loading` and `error` entries of its asynchronous operations; to be called after all cases. */
export function trackOperations<Key extends string, State extends Tracked<Key>>(
  builder: Pick<ActionReducerMapBuilder<State>, 'addMatcher'>,
  // oxlint-disable-next-line typescript/no-explicit-any -- whatever the operations take and give
  operations: Partial<Record<Key, AppThunk<any, any>>>,
): void {
  for (const key of Object.keys(operations) as Key[]) {
    const operation = operations[key];
    if (!operation) continue;
    builder.addMatcher(operation.pending.match, (state) => {
      (state as Tracked<Key>).loading[key] = true;
      delete (state as Tracked<Key>).error[key];
    });
    builder.addMatcher(operation.settled, (state) => {
      (state as Tracked<Key>).loading[key] = false;
    });
    builder.addMatcher(operation.rejected.match, (state, { payload }) => {
      (state as Tracked<Key>).error[key] = payload;
    });
  }
}
