import type { RootContent } from 'hast';
import { memo, useEffect, useMemo, useReducer, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { CodeCopyIcon } from '#pages/icons/action-icons.tsx';
import { LazyLibrary, useLibrary } from '../lazy-library.ts';
import type { CodePart } from './coloured-code.ts';
import './CodeBlock.css';

const colourLibrary = new LazyLibrary(() => import('./coloured-code.ts'));

interface CodeBlockProps {
  readonly language?: string;
  readonly children: string;
}

/** Coloured code under its language and a button that copies it. */
export function CodeBlock({ language, children: code }: CodeBlockProps) {
  const library = useLibrary(colourLibrary);
  const grammar = library?.knownGrammar(language);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (library && language && !grammar) library.loadGrammar(language).then(drawAgain, console.error);
  }, [library, language, grammar]);
  const coloured = useMemo(() => library && new library.ColouredCode(grammar), [library, grammar]);
  const parts = useMemo(() => coloured?.read(code), [coloured, code]);
  return (
    <div className="code-block-wrapper">
      <div className="code-toolbar">
        <span>{language}</span>
        <button
          type="button"
          className="code-copy-icon"
          aria-label={t('base_copy')}
          data-screenshot-ignore="true"
          onClick={() => void copyText({ content: code })}
        >
          <CodeCopyIcon />
          <span>{t('base_copy')}</span>
        </button>
      </div>
      <pre className="code-block">
        <code>{parts ? parts.map((part) => <Lines key={part.line} part={part} />) : code}</code>
      </pre>
    </div>
  );
}

const LINE_HEIGHT = 20;

const Lines = memo(function Lines({ part }: { readonly part: CodePart }) {
  return (
    <span className="code-lines" style={{ containIntrinsicBlockSize: `auto ${part.lines * LINE_HEIGHT}px` }}>
      {part.colours.map(draw)}
      {'\n'}
    </span>
  );
});

function draw(node: RootContent, index: number): ReactNode {
  if (node.type === 'text') return node.value;
  if (node.type !== 'element') return null;
  const { className } = node.properties;
  return (
    <span key={index} className={Array.isArray(className) ? className.join(' ') : undefined}>
      {node.children.map(draw)}
    </span>
  );
}
