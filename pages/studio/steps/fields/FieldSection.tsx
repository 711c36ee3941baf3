import { textOrKey, tIn } from '#pages/base/translate.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { FieldValue } from './FieldValue.tsx';
import styles from './fields.module.css';

interface FieldSectionProps {
  readonly title: string;
  readonly fields: readonly (readonly [name: string, value: unknown])[];
  /** What there is in place of a record. */
  readonly text?: string;
  readonly language?: string;
}

export function FieldSection({ title, fields, text, language }: FieldSectionProps) {
  return (
    <section className={styles.section}>
      <h3 className={styles.title}>{title}</h3>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls by keyboard */}
      <div tabIndex={0} className={styles.body}>
        {text !== undefined &&
          (text.trim() ? <MessageMarkdown isForeign>{text}</MessageMarkdown> : tIn(language, 'empty_content'))}
        {text === undefined && fields.length === 0 && tIn(language, 'no_data')}
        {text === undefined &&
          fields.map(([name, value]) => (
            <div key={name} className={styles.field}>
              <div className={styles.name}>{textOrKey(name, language)}</div>
              <FieldValue value={value} language={language} />
            </div>
          ))}
      </div>
    </section>
  );
}
