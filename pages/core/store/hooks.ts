import { useDispatch, useSelector } from 'react-redux';
import type { AppDispatch } from './app-store.ts';
import type { AppState } from './state.ts';

export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
/** For single fields: whoever takes a whole slice draws anew with each chunk of an answer. */
export const useAppSelector = useSelector.withTypes<AppState>();
