import { useDispatch, useSelector } from 'react-redux';
import type { AppDispatch } from './app-store.ts';
import type { AppState, GlobalState } from './state.ts';

export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
export const useAppSelector = useSelector.withTypes<AppState>();

/** The whole `global` slice: for screens that need much of it, as they follow every change. */
export const useGlobalState = (): GlobalState => useAppSelector(({ global }) => global);
