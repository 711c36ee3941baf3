import { type Dispatch, type SetStateAction, useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';

/** The prompt of a chosen scenario stands in the box until the user changes it or leaves the scenario. */
export function useScenePrompt(setText: Dispatch<SetStateAction<string>>): void {
  const dispatch = useAppDispatch();
  const isHome = useLocation().pathname === '/';
  const scene = useAppSelector(({ global }) => global.selectedChatScene);
  const shown = useRef('');

  useEffect(() => {
    if (!isHome) dispatch(globalActions.setSelectedChatScene(undefined));
  }, [dispatch, isHome]);

  useEffect(() => {
    if (scene?.prompt) {
      shown.current = scene.prompt;
      setText(scene.prompt);
    } else if (!scene && shown.current) {
      const prompt = shown.current;
      shown.current = '';
      setText((text) => (text === prompt ? '' : text));
    }
  }, [scene, setText]);
}
