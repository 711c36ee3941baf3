import styles from './SidebarSkeleton.module.css';

/** Holds the place of the sidebar until the first tasks are there. */
export function SidebarSkeleton() {
  return (
    <div className={styles.skeleton} aria-hidden>
      <div className={styles.logo} />
      <div className={styles.entry} />
      {[0.9, 0.8, 0.7, 0.6].map((opacity) => (
        <div key={opacity} className={styles.task} style={{ opacity }} />
      ))}
    </div>
  );
}
