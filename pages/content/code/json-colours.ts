import type { languages } from 'monaco-editor/editor';

/** The editor's own colours for JSON come only with a checker of half a megabyte. */
export const JSON_COLOURS: languages.IMonarchLanguage = {
  tokenizer: {
    root: [
      [/"(?:[^"\\]|\\.)*"(?=\s*:)/, 'string.key.json'],
      [/"(?:[^"\\]|\\.)*"?/, 'string.value.json'],
      [/-?\d+(?:\.\d+)?(?:[eE][-+]?\d+)?/, 'number.json'],
      [/\b(?:true|false|null)\b/, 'keyword.json'],
      [/\/\/.*$/, 'comment.line.json'],
      [/\/\*/, 'comment.block.json', '@comment'],
    ],
    comment: [
      [/\*\//, 'comment.block.json', '@pop'],
      [/./, 'comment.block.json'],
    ],
  },
};
