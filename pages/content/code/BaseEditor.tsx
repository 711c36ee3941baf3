import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { CodeEditor, type CodeEditorProps } from './CodeEditor.tsx';

interface BaseEditorProps extends CodeEditorProps {
  readonly className?: string;
  readonly wrapperProps?: Omit<ComponentProps<'div'>, 'className' | 'style'> & { readonly fontSize?: number };
}

/** A text to read, coloured as code, as large as its box. */
export function BaseEditor({ className, wrapperProps, language = 'markdown', ...props }: BaseEditorProps) {
  const { fontSize, ...wrapper } = wrapperProps ?? {};
  return (
    <div {...wrapper} className={clsx('base-editor', className)} style={{ fontSize }}>
      <CodeEditor {...props} language={language} />
    </div>
  );
}
