import { t } from '#pages/base/translate.ts';
import styles from './PermissionQuestion.module.css';
import type { Question } from './question.ts';

interface PermissionQuestionProps {
  readonly text: string;
  readonly question?: Question;
}

/** Signs that nobody sees, and that can make a text look like another one. */
const HIDDEN_SIGNS = /(?![\n\t])[\p{Cc}\p{Zl}\p{Zp}\p{Bidi_Control}\u00AD\u200B\u2060\uFEFF]/gu;
const showHidden = (text: string) => text.replace(HIDDEN_SIGNS, (sign) => `\\u{${sign.codePointAt(0)?.toString(16)}}`);

/** A command that is part of the text gets its own lines there; a long one would tear the sentence apart. */
function cutText(text: string, command: string): [before: string, after: string] {
  const [before = '', after = ''] = t('folder_bash_execute_modal_desc').split('{{command}}');
  return command && text === before + command + after ? [before, after.replace(/^\s*[.。]\s*/, '')] : [text, ''];
}

/** The question in words, and under it to the letter what it is about, where it happens, and the whole command. */
export function PermissionQuestion({ text, question = { title: '', content: '' } }: PermissionQuestionProps) {
  const { command = '', folder, paths = [], reasons = [] } = question;
  const [before, after] = cutText(text, command);
  const subjects = [...paths, ...reasons.filter((reason) => reason !== command)];
  return (
    <div className={styles.question}>
      <p className={styles.text}>{showHidden(before.trim())}</p>
      {subjects.length > 0 && (
        // A long list is scrolled by keys, too.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        <ul className={styles.exact} tabIndex={0}>
          {subjects.map((subject) => (
            <li key={subject}>{showHidden(subject)}</li>
          ))}
        </ul>
      )}
      {folder && (
        <p className={styles.folder}>
          {t('permission_runs_in')} <code>{showHidden(folder)}</code>
        </p>
      )}
      {command && (
        // So is a long command.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        <pre className={styles.exact} tabIndex={0}>
          {showHidden(command)}
        </pre>
      )}
      {after && <p className={styles.text}>{after}</p>}
    </div>
  );
}
