import styles from './LottieDotsLoader.module.css';

/** The mark of a working agent. It moves without the page's help: a player would draw the whole chat sixty times a second. */
export function LottieDotsLoader() {
  return (
    <div className={styles.dots}>
      <span />
      <span />
      <span />
    </div>
  );
}
