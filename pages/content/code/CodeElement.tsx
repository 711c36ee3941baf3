import clsx from 'clsx';
import type { ReactNode } from 'react';
import { FilePathLink } from '../FilePathLink.tsx';
import { CodeBlock } from './CodeBlock.tsx';

interface CodeElementProps {
  /** Names the language of a block, as in "language-python". */
  readonly className?: string;
  readonly children?: ReactNode;
}

/** Code in a message: the path of a file, a block, or a few words within a line. */
export function CodeElement({ className, children }: CodeElementProps) {
  const code = typeof children === 'string' ? children.replace(/\n$/, '') : undefined;
  const path = code && /<filepath>([^]+?)<\/filepath>/.exec(code)?.[1];
  if (path) return <FilePathLink>{path}</FilePathLink>;

  const language = /language-([^\s]+)/.exec(className ?? '')?.[1];
  if (code !== undefined && (language || code.includes('\n'))) return <CodeBlock language={language}>{code}</CodeBlock>;
  return <code className={clsx(className, 'inline-code')}>{children}</code>;
}
