import clsx from 'clsx';
import { useMemo, type ComponentProps } from 'react';
import { baseEditorOptions } from './base-editor-options.ts';
import { CodeEditor, type CodeEditorProps } from './CodeEditor.tsx';

interface BaseEditorProps extends CodeEditorProps {
  readonly className?: string;
  readonly wrapperProps?: Omit<ComponentProps<'div'>, 'className' | 'style'> & { readonly fontSize?: number };
}

/** A text to read, coloured as code, as large as its box. Other options take the place of all its own. */
export function BaseEditor({ className, wrapperProps = {}, ...props }: BaseEditorProps) {
  const { fontSize, ...wrapper } = wrapperProps;
  const options = useMemo(() => (fontSize ? { ...baseEditorOptions, fontSize } : baseEditorOptions), [fontSize]);
  return (
    <div {...wrapper} className={clsx('base-editor', className)} style={{ fontSize }}>
      <CodeEditor language="markdown" options={options} {...props} />
    </div>
  );
}
