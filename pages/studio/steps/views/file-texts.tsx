import { cleanFileContent } from '#pages/base/files/clean-file-content.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { recordsOf, textOf } from '#pages/base/read-fields.ts';
import { filePathOf } from '../file-path-of.ts';
import { FileText } from '../frame/FileText.tsx';
import { FoldingCard } from '../frame/FoldingCard.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { TitledBox } from '../frame/TitledBox.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import { RequestResponseView } from '../RequestResponseView.tsx';
import { resultTextOf } from '../result-text.ts';
import { ResultTextView } from '../ResultTextView.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { readFileText } from './file-results.ts';
import styles from './file-texts.module.css';

/** What a tool read from one file. */
export function FileReadView(props: ToolCallViewProps) {
  const text = readFileText(props.data);
  return text ? <FileText path={filePathOf(props.data.args)} text={text} /> : <NothingToShow {...props} />;
}

export function FileWriteView({ data: { args, argsText }, isGrowing }: ToolCallViewProps) {
  const text = argsText ?? textOf(args, 'content', 'file_text');
  return <FileText path={filePathOf(args)} text={text} isGrowing={isGrowing} />;
}

/** Also a look into the agent's memory: then the text is in the result. */
export function FileCreateView(props: ToolCallViewProps) {
  const { args } = props.data;
  const text = cleanFileContent(textOf(args, 'file_text') || resultTextOf(props.data));
  if (!text) return <NothingToShow {...props} />;
  return <FileText path={filePathOf(args)} text={text} isGrowing={props.isGrowing} />;
}

export function FileAppendView({ data: { args }, isGrowing }: ToolCallViewProps) {
  return <ToolCodeText text={cleanFileContent(textOf(args, 'file_text', 'content'))} isGrowing={isGrowing} />;
}

export function MultiFileReadView(props: ToolCallViewProps) {
  const { args, result } = props.data;
  if (!Array.isArray(result) || result.length === 0) return <ResultTextView {...props} />;
  const paths = Array.isArray(args.file_list) ? args.file_list.map(String) : [];
  return (
    <div className={styles.files}>
      {result.map((content: unknown, place) => (
        <TitledBox key={place} title={baseName(paths[place] ?? '')}>
          <FileText path={paths[place] ?? ''} text={cleanFileContent(content as string | object)} />
        </TitledBox>
      ))}
    </div>
  );
}

export function MultiFileWriteView(props: ToolCallViewProps) {
  const { args } = props.data;
  const files = recordsOf(parseJsonOrObject(args.files).data);
  const explanation = textOf(args, 'explanation');
  if (files.length === 0) return <RequestResponseView {...props} />;
  return (
    <>
      {explanation && <p className={styles.explanation}>{explanation}</p>}
      {files.map((file, place) => {
        const path = filePathOf(file);
        return (
          <FoldingCard key={place} title={<code>{baseName(path)}</code>} isOpenAtFirst>
            <div className={styles.code}>
              <FileText
                path={path}
                text={textOf(file, 'content')}
                isGrowing={props.isGrowing && place === files.length - 1}
              />
            </div>
          </FoldingCard>
        );
      })}
    </>
  );
}
