import styles from './MiddleEllipsisText.module.css';

interface MiddleEllipsisTextProps {
  readonly text: string;
  readonly leftSuffixCount: number;
  /** How many characters at the end stay in view. */
  readonly rightSuffixCount: number;
  readonly tooltip?: string;
}

/** A text that is cut before its end when it does not fit: names often differ there. */
export function MiddleEllipsisText(props: MiddleEllipsisTextProps) {
  const { text, leftSuffixCount, rightSuffixCount, tooltip = text } = props;
  const isShort = text.length <= leftSuffixCount + rightSuffixCount;
  const cut = isShort ? text.length : text.length - rightSuffixCount;
  return (
    <span title={tooltip} className={styles.text}>
      <span className={styles.start}>{text.slice(0, cut)}</span>
      {!isShort && <span className={styles.end}>{text.slice(cut)}</span>}
    </span>
  );
}
