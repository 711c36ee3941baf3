import { CodeBlock } from '../code/CodeBlock.tsx';
import { LazyLibrary, useLibrary } from '../lazy-library.ts';

const diagramBlock = new LazyLibrary(() => import('./MermaidBlock.tsx'));

interface DiagramElementProps {
  readonly code: string;
  readonly isOpen: boolean;
}

/** A diagram in a message; its source, where diagrams cannot be shown. */
export function DiagramElement(props: DiagramElementProps) {
  const library = useLibrary(diagramBlock);
  return library ? <library.MermaidBlock {...props} /> : <CodeBlock language="mermaid">{props.code}</CodeBlock>;
}
