import { BaseEditor } from '#pages/content/code/BaseEditor.tsx';
import styles from './ToolCodeText.module.css';

interface ToolCodeTextProps {
  readonly text: string;
  /** As the editor names it. */
  readonly language?: string;
  /** Whether more text follows: its end stays in view until the user scrolls up. */
  readonly isGrowing?: boolean;
}

/** A text of a step in the code view, which takes the room that is left. */
export function ToolCodeText(props: ToolCodeTextProps) {
  return <BaseEditor {...props} className={styles.code} />;
}
