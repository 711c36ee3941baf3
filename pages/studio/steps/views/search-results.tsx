import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { ImageWithFallback } from '#pages/ui/pictures/ImageWithFallback.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { WebLink } from '../frame/WebLink.tsx';
import { ResultTextView } from '../ResultTextView.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { readExtractions, readGroups } from './found-entries.ts';
import styles from './search-results.module.css';

// What the agent looked up. Until the answer is there, and if it never comes, the view shows what was asked.

interface FoundProps {
  readonly address: string;
  readonly title: string;
  readonly text: string;
}

function Found({ address, title, text }: FoundProps) {
  return (
    <div className={styles.found}>
      <WebLink to={address}>
        <span className={styles.title}>{title || address}</span>
        <span className={styles.text}>{text}</span>
      </WebLink>
    </div>
  );
}

export function WebSearchResultsView(props: ToolCallViewProps) {
  const { result, resultText, status } = props.data;
  if (status !== ToolCallStatus.Finished) return <Queries {...props} />;
  if (resultText !== undefined) return <FilePreviewTabs text={resultText} />;
  const groups = readGroups(result);
  if (!groups) return <ResultTextView {...props} />;
  if (!groups.some((group) => group.length > 0)) return <NothingToShow {...props} />;
  return (
    <div className={styles.groups}>
      {groups.map((group, place) => (
        <div key={place}>
          {group.map((entry, index) => (
            <Found
              key={index}
              address={textOf(entry, 'link', 'url')}
              title={textOf(entry, 'title')}
              text={textOf(entry, 'description', 'snippet', 'text')}
            />
          ))}
        </div>
      ))}
    </div>
  );
}

function Queries({ data: { args, argsText } }: ToolCallViewProps) {
  const queries = argsText === undefined ? args.queries : [argsText];
  if (!Array.isArray(queries)) return null;
  return queries.map((query: unknown, place) => (
    <p key={place} className={styles.asked}>
      {typeof query === 'string' ? query : textOf(query as Fields, 'query') || JSON.stringify(query, null, 2)}
    </p>
  ));
}

export function ImageSearchResultsView(props: ToolCallViewProps) {
  const { result, resultText, status } = props.data;
  if (status !== ToolCallStatus.Finished) return <Queries {...props} />;
  const groups = resultText === undefined ? readGroups(result) : undefined;
  if (!groups) return <ResultTextView {...props} />;
  return (
    <div className={styles.pictures}>
      {[0, 1].map((side) => (
        <div key={side} className={styles.column}>
          {groups
            .flatMap((group) => group.filter((_entry, place) => place % 2 === side))
            .map((entry, index) => (
              <WebLink key={index} to={entry.url}>
                <ImageWithFallback
                  src={webAddress(textOf(entry, 'imageUrl', 'image_url'))}
                  alt={textOf(entry, 'title')}
                  errorVisible={false}
                />
              </WebLink>
            ))}
        </div>
      ))}
    </div>
  );
}

export function WebsiteExtractionView(props: ToolCallViewProps) {
  const { args, result, resultText, status } = props.data;
  if (status === ToolCallStatus.Finished && resultText !== undefined) return <ResultTextView {...props} />;
  const found = status === ToolCallStatus.Finished ? readExtractions(result) : [];
  const asked = recordsOf(args.tasks).map((task) => [textOf(task, 'url'), textOf(task, 'prompt')] as const);
  return (found.length > 0 ? found : asked).map(([address, text], place) => (
    <Found key={place} address={address} title={address} text={text} />
  ));
}
