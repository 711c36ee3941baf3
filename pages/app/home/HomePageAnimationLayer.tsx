import { useEffect, useState } from 'react';
import { Lottie } from '#pages/ui/loading/Lottie.tsx';
import styles from './HomePageAnimationLayer.module.css';

const SCENE = '/assets/json/web_automation_homepage.json';

/** A browser at work, above the greeting, while a chosen agent can use one. */
export default function HomePageAnimationLayer() {
  const [scene, setScene] = useState<object>();
  useEffect(() => {
    fetch(SCENE)
      .then((answer) => answer.json())
      .then(setScene, (error: unknown) => console.error('The scene of the start screen is missing:', error));
  }, []);
  return <div className={styles.layer}>{scene && <Lottie data={scene} />}</div>;
}
