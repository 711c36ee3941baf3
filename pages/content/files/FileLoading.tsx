import { DotLoader } from '#pages/ui/loading/DotLoader.tsx';
import styles from './FileViewer.module.css';

export function FileLoading() {
  return (
    <div className={styles.loading}>
      <DotLoader />
    </div>
  );
}
