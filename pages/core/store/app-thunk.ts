import { type AsyncThunk, createAsyncThunk, type GetThunkAPI } from '@reduxjs/toolkit';
import type { AppDispatch } from './app-store.ts';
import type { AppState } from './state.ts';

interface ThunkConfig {
  state: AppState;
  dispatch: AppDispatch;
  rejectValue: unknown;
}
type Thunk = GetThunkAPI<ThunkConfig>;
export type AppThunk<Result, Argument> = AsyncThunk<Result, Argument, ThunkConfig>;

/**
 * An asynchronous operation of a slice: sends a pending action, then a fulfilled or a rejected one. It rejects with
 * the failure's own text, or with `failure` when it has none.
 */
export function createAppThunk<Result, Argument = void>(
  type: string,
  failure: string,
  work: (argument: Argument, thunk: Thunk) => Promise<Result | ReturnType<Thunk['rejectWithValue']>>,
): AppThunk<Result, Argument> {
  return createAsyncThunk<Result, Argument, ThunkConfig>(type, async (argument, thunk) => {
    try {
      return await work(argument, thunk);
    } catch (error) {
      return thunk.rejectWithValue(error instanceof Error ? error.message : failure);
    }
  });
}
