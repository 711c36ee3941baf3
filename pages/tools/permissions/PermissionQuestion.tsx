import styles from './PermissionQuestion.module.css';

interface PermissionQuestionProps {
  readonly text: string;
  readonly command?: string;
  readonly folders?: readonly string[];
}

/** The question in words, and under it to the letter what it is about. */
export function PermissionQuestion({ text, command = '', folders = [] }: PermissionQuestionProps) {
  // A command that is part of the text gets its lines there; a long one would tear the sentence apart.
  const start = command ? text.indexOf(command) : -1;
  const [before, after] = start < 0 ? [text, ''] : [text.slice(0, start), text.slice(start + command.length)];
  return (
    <div className={styles.question}>
      <p className={styles.text}>{before.trim()}</p>
      {folders.length > 0 && (
        <ul className={styles.exact}>
          {folders.map((folder) => (
            <li key={folder}>{folder}</li>
          ))}
        </ul>
      )}
      {command && (
        // A long command is scrolled by keys, too.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        <pre className={styles.exact} tabIndex={0}>
          {command}
        </pre>
      )}
      {after && <p className={styles.text}>{after.replace(/^\s*[.。]\s*/, '')}</p>}
    </div>
  );
}
