export * from 'monaco-editor/editor';
