import styles from './Spinner.module.css';

export function Spinner({ size = 16 }: { readonly size?: number }) {
  return (
    <output aria-label="loading" className={styles.spinner} style={{ width: size, height: size }}>
      <svg className={styles.ring} viewBox="0 0 100 101" aria-hidden="true">
        <circle cx="50" cy="50.5" r="45.5" />
        <path className={styles.arc} d="M50 5a45.5 45.5 0 0 1 45.5 45.5" />
      </svg>
      <span className={styles.text}>Loading...</span>
    </output>
  );
}
