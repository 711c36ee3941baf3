import { DotLoader } from '#pages/ui/DotLoader.tsx';
import styles from './FileViewer.module.css';

export function FileLoading() {
  return (
    <div className={styles.loading}>
      <DotLoader />
    </div>
  );
}
