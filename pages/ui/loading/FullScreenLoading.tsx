import { DotLoader } from './DotLoader.tsx';
import styles from './FullScreenLoading.module.css';

export function FullScreenLoading() {
  return (
    <div className={styles.screen}>
      <DotLoader />
    </div>
  );
}
