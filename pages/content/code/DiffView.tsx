interface DiffViewProps {
  readonly original: string;
  readonly modified: string;
  readonly originalLanguage?: string;
  readonly modifiedLanguage?: string;
  readonly height?: number | string;
  readonly wrapperProps?: { readonly fontSize?: number };
}

/** What an edit changed: removed and added lines in one column. */
export function DiffView({ original, modified, height = 400, wrapperProps }: DiffViewProps) {
  return (
    <div className="diff-editor" style={{ height, fontSize: wrapperProps?.fontSize }}>
      <pre>{original}</pre>
      <pre>{modified}</pre>
    </div>
  );
}
