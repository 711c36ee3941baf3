import { useEffect, useState, useSyncExternalStore } from 'react';
import type { OverlayFeedback } from '#contract/bridge/browser.ts';
import { AgentCursorPicture } from '#pages/icons/app-pictures.tsx';
import { Lottie } from '#pages/ui/loading/Lottie.tsx';
import styles from './BrowserOverlay.module.css';

const SCENE = '/assets/json/web_automation_working.json';

/** Shows over the agent's browser that it works, where it acts and why. The page below can't see it. */
export function BrowserOverlay() {
  const [{ params, description }, setFeedback] = useState<OverlayFeedback>({});
  useEffect(() => {
    globalThis.overlayAPI = { showFeedback: (news) => setFeedback((last) => ({ ...last, ...news })) };
    return () => {
      globalThis.overlayAPI = undefined;
    };
  }, []);

  const position = params?.position;
  return (
    <div className={styles.overlay}>
      <div className={styles.glow} />
      <WorkingScene />
      {position && (
        <div className={styles.pointer} style={{ left: `${position.x * 100}%`, top: `${position.y * 100}%` }}>
          <AgentCursorPicture />
        </div>
      )}
      {position && description && <p className={styles.description}>{description}</p>}
    </div>
  );
}

/** While nobody sees it, the shell leaves the page no room. */
function subscribeSize(listener: () => void): () => void {
  addEventListener('resize', listener);
  return () => removeEventListener('resize', listener);
}

function WorkingScene() {
  const [scene, setScene] = useState<object>();
  useEffect(() => {
    fetch(SCENE)
      .then((answer) => answer.json())
      .then(setScene, (error: unknown) => console.error('The scene of the working agent is missing:', error));
  }, []);
  const isSeen = useSyncExternalStore(subscribeSize, () => innerWidth > 0);
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
  return (
    <div className={styles.scene}>
      {scene && <Lottie data={scene} play={isSeen && !isStill} isStretched style={{ height: '100%' }} />}
    </div>
  );
}
