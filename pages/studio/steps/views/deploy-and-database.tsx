import { isFields, recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { IframeDisplay } from '#pages/websites/preview/IframeDisplay.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { FoldingCard } from '../frame/FoldingCard.tsx';
import { Terminal, TerminalText } from '../frame/Terminal.tsx';
import { TitledBox } from '../frame/TitledBox.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import { resultTextOf } from '../result-text.ts';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { bucketStatement, tableStatement } from './database-statements.ts';
import styles from './deploy-and-database.module.css';

export function DeployPreviewView({ data: { result } }: ToolCallViewProps) {
  const address = textOf(result, 'url', 'website_url');
  return address && <IframeDisplay src={address} />;
}

export function ProjectInitView({ data: { args, argsText }, language }: ToolCallViewProps) {
  if (argsText !== undefined) return <ToolCodeText text={argsText} />;
  return (
    <dl className={styles.project}>
      <dt>{tIn(language, 'project_name')}</dt>
      <dd>{textOf(args, 'project_name')}</dd>
      <dt>{tIn(language, 'target_dir')}</dt>
      <dd>{textOf(args, 'target_dir')}</dd>
    </dl>
  );
}

export function EdgeFunctionView({ data: { args, argsText } }: ToolCallViewProps) {
  return argsText === undefined ? <FunctionCode source={args} /> : <ToolCodeText text={argsText} />;
}

function FunctionCode({ source }: { readonly source: Fields }) {
  return (
    <TitledBox title={`${textOf(source, 'slug')}.ts`}>
      <ToolCodeText text={textOf(source, 'function_code')} language="typescript" />
    </TitledBox>
  );
}

export function EdgeFunctionsDeployView({ data: { args }, language }: ToolCallViewProps) {
  const functions = recordsOf(args.functions);
  if (functions.length === 0) return <p className={styles.quiet}>{tIn(language, 'no_functions_to_deploy')}</p>;
  return functions.map((source, index) => (
    <FoldingCard key={index} title={`${textOf(source, 'description')} ${textOf(source, 'slug')}`}>
      <FunctionCode source={source} />
    </FoldingCard>
  ));
}

export function CreateTablesView({ data, language, isDefaultTab }: ToolCallViewProps) {
  const tables = recordsOf(data.args.tables);
  if (tables.length === 0) return <p className={styles.quiet}>{tIn(language, 'no_tables_to_display')}</p>;
  const answers = recordsOf(data.result);
  return tables.map((table, index) => (
    <Terminal key={index} isTypedOut={isDefaultTab}>
      <TerminalText look="command" isTypedOut={isDefaultTab}>
        {tableStatement(table)}
      </TerminalText>
      {'\n'}
      <TerminalText>
        {textOf(answers.find(({ table_name: name }) => name === table.table_name) ?? {}, 'message')}
      </TerminalText>
    </Terminal>
  ));
}

export function CreateBucketView({ data, language, isDefaultTab }: ToolCallViewProps) {
  if (!textOf(data.args, 'bucket_name')) return <p className={styles.quiet}>{tIn(language, 'no_bucket_found')}</p>;
  return (
    <Terminal isTypedOut={isDefaultTab}>
      <TerminalText look="command" isTypedOut={isDefaultTab}>
        {bucketStatement(data.args)}
      </TerminalText>
      {'\n\n'}
      <TerminalText look={data.result.success === false ? 'error' : 'command'}>{resultTextOf(data)}</TerminalText>
    </Terminal>
  );
}

export function MigrationView({ data, language }: ToolCallViewProps) {
  return (
    <TitledBox title={tIn(language, 'apply_migration')}>
      {data.resultText ? (
        <FilePreviewTabs text={data.resultText} />
      ) : (
        <ToolCodeText text={textOf(data.args, 'query') || JSON.stringify(data.args, null, 2)} language="sql" />
      )}
    </TitledBox>
  );
}

export function LogsView({ data, language }: ToolCallViewProps) {
  const service = isFields(data.args) && textOf(data.args, 'service');
  return (
    <TitledBox title={service ? tIn(language, 'logs_of', service) : tIn(language, 'tool_get_logs')}>
      {data.resultText ? (
        <FilePreviewTabs text={data.resultText} />
      ) : (
        <ToolCodeText text={resultTextOf(data)} language="json" />
      )}
    </TitledBox>
  );
}
