import { useState } from 'react';
import { isFields, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './fields.module.css';

interface FieldValueProps {
  readonly value: unknown;
  readonly language?: string;
}

export function FieldValue({ value, language }: FieldValueProps) {
  if (Array.isArray(value)) return <ListValue list={value} language={language} />;
  if (isFields(value)) return <ObjectFieldRows data={value} />;
  if (value === null) return <span className={styles.quiet}>null</span>;
  return <MessageMarkdown isForeign>{String(value as string | number | boolean)}</MessageMarkdown>;
}

const SHOWN_AT_FIRST = 3;

function ListValue({ list, language }: { readonly list: readonly unknown[]; readonly language?: string }) {
  const [isExpanded, setExpanded] = useState(false);
  if (list.length === 0) return <span className={styles.quiet}>[]</span>;
  const hidden = list.length - SHOWN_AT_FIRST;
  return (
    <div className={styles.list}>
      {(isExpanded ? list : list.slice(0, SHOWN_AT_FIRST)).map((entry, index) => (
        <FieldValue key={index} value={entry} language={language} />
      ))}
      {hidden > 0 && (
        <Button variant="grayOutline" onClick={() => setExpanded(!isExpanded)}>
          {isExpanded ? tIn(language, 'collapse') : `${tIn(language, 'show_more')} (${hidden})`}
        </Button>
      )}
    </div>
  );
}

function ObjectFieldRows({ data }: { readonly data: Fields }) {
  const entries = Object.entries(data);
  if (entries.length === 0) return <span className={styles.quiet}>{'{}'}</span>;
  return (
    <dl className={styles.rows}>
      {entries.map(([name, value]) => (
        <div key={name}>
          <dt>{name}:</dt>
          <dd>{isFields(value) ? JSON.stringify(value) : String(value as string | number | boolean | null)}</dd>
        </div>
      ))}
    </dl>
  );
}
