import { useEffect } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { GlobalState } from '#pages/core/store/slices/global-slice.ts';
import { changeText, draftText, START_SCREEN } from '#pages/chat/drafts/drafts.ts';

type Scene = GlobalState['selectedChatScene'];

/** The scenario whose prompt has been put into the draft, and what stood there before. */
let shown: { readonly scene: Scene; readonly textBefore: string } = { scene: undefined, textBefore: '' };

/** The prompt of a chosen scenario stands on the start screen until the user changes it or gives the scenario up. */
export function useScenePrompt(): void {
  const scene = useAppSelector(({ global }) => global.selectedChatScene);
  useEffect(() => showScene(scene), [scene]);
}

function showScene(scene: Scene): void {
  // The composer comes and goes with its page.
  if (scene === shown.scene) return;
  const text = draftText(START_SCREEN);
  // A prompt that has been sent, or is as it came, gives way to what the user had written.
  const isUntouched = Boolean(shown.scene?.prompt) && (!text || text === shown.scene?.prompt);
  const textBefore = isUntouched ? shown.textBefore : text;
  shown = { scene, textBefore };
  if (scene?.prompt) changeText(START_SCREEN, scene.prompt);
  else if (!scene && isUntouched) changeText(START_SCREEN, textBefore);
}
