import { cleanFileContent } from '#pages/base/files/clean-file-content.ts';
import { codeLanguageByExtension } from '#pages/base/files/file-kind.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { DiffView } from '#pages/content/code/DiffView.tsx';
import { filePathOf } from '../file-path-of.ts';
import { FileText } from '../frame/FileText.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import { RequestResponseView } from '../RequestResponseView.tsx';
import { resultTextOf } from '../result-text.ts';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './file-edits.module.css';

const readEdit = (edit: Fields) => ({
  before: textOf(edit, 'old_str', 'old_string'),
  after: textOf(edit, 'new_str', 'new_string'),
});

/** The editor of the agent: it edits files, and it also reads and creates them. */
export function StrReplaceEditorView(props: ToolCallViewProps) {
  const { args } = props.data;
  const path = filePathOf(args);
  const text = textOf(args, 'file_text');
  const { before, after } = readEdit(args);
  if (args.command === 'view') {
    const seen = cleanFileContent(resultTextOf(props.data));
    return seen ? <FileText path={path} text={seen} /> : <NothingToShow {...props} />;
  }
  if (before || after) return <FileEdit path={path} before={before || text} after={after} />;
  return text ? <FileText path={path} text={text} isGrowing={props.isGrowing} /> : <RequestResponseView {...props} />;
}

interface FileEditProps {
  readonly path: string;
  readonly before: string;
  readonly after: string;
}

/** What one edit changes, as large as the card. */
function FileEdit({ path, before, after }: FileEditProps) {
  const language = codeLanguageByExtension(path);
  return (
    <div className={styles.edit}>
      <DiffView
        original={before}
        modified={after}
        originalLanguage={language}
        modifiedLanguage={language}
        height="100%"
      />
    </div>
  );
}

const LINE_HEIGHT = 20;
const TALLEST = 400;

export function MultiEditView(props: ToolCallViewProps) {
  const { args } = props.data;
  const path = filePathOf(args);
  const language = codeLanguageByExtension(path);
  const edits = recordsOf(parseJsonOrObject(args.edits).data).map(readEdit);
  const [only] = edits;
  if (!only) return <RequestResponseView {...props} />;
  if (edits.length === 1) return <FileEdit path={path} {...only} />;
  return edits.map(({ before, after }, index) => {
    const lines = before.split('\n').length + after.split('\n').length;
    return (
      <div key={index} className={styles.several}>
        <DiffView
          original={before}
          modified={after}
          originalLanguage={language}
          modifiedLanguage={language}
          height={Math.min(lines * LINE_HEIGHT, TALLEST)}
        />
      </div>
    );
  });
}

export function StrReplaceDiffView(props: ToolCallViewProps) {
  const { args, argsText } = props.data;
  if (argsText !== undefined) return <RequestResponseView {...props} />;
  return <FileEdit path={filePathOf(args)} {...readEdit(args)} />;
}

export function MemoryInsertView({ data: { args }, language }: ToolCallViewProps) {
  return (
    <ToolCodeText text={tIn(language, 'insert_to_line', Number(args.insert_line ?? 0), textOf(args, 'insert_text'))} />
  );
}

export function MemoryRenameView({ data: { args } }: ToolCallViewProps) {
  return <FileEdit path="" before={textOf(args, 'old_path')} after={textOf(args, 'new_path')} />;
}
