import { DotLoader } from './DotLoader.tsx';
import styles from './LateLoader.module.css';

/** Fills the place of what loads. What is there within a moment needs no sign of it. */
export function LateLoader() {
  return (
    <div className={styles.place}>
      <DotLoader />
    </div>
  );
}
