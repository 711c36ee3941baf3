import { type Dispatch, type SetStateAction, useEffect, useRef } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';

/** The prompt of a chosen scenario stands in the box until the user changes it or leaves the scenario. */
export function useScenePrompt(setText: Dispatch<SetStateAction<string>>): void {
  const prompt = useAppSelector(({ global }) => global.selectedChatScene?.prompt);
  const shown = useRef('');

  useEffect(() => {
    if (prompt) {
      shown.current = prompt;
      setText(prompt);
    } else if (prompt === undefined) {
      const left = shown.current;
      shown.current = '';
      if (left) setText((text) => (text === left ? '' : text));
    }
  }, [prompt, setText]);
}
