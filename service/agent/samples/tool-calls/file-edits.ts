import type { SampleRows } from './sample-row.ts';

const before = 'const depth = 2;\nexport const mayEnter = (tide) => tide > depth;';
const after = 'const DEPTH = 2.4;\nexport const mayEnter = (tide) => tide > DEPTH;';
const edits = [
  { old_str: 'const depth = 2;', new_str: 'const DEPTH = 2.4;' },
  { old_str: 'tide > depth', new_str: 'tide > DEPTH' },
];
const memory = '/memories/harbour.md';

export const fileEdits: SampleRows = () => [
  {
    names: ['Edit'],
    types: ['CCEdit'],
    args: { file_path: 'src/tides.js', old_string: before, new_string: after },
    result: { success: true, replacements: 1 },
    shows: 'DEPTH',
  },
  {
    types: ['StrReplaceEditor', 'StrReplace'],
    args: { command: 'str_replace', path: '/workspace/src/tides.js', old_str: before, new_str: after },
    result: 'The file /workspace/src/tides.js has been edited.',
    shows: 'DEPTH',
  },
  {
    types: ['StrReplaceEditor'],
    args: { command: 'view', path: '/workspace/README.md' },
    result: 'Contents of /workspace/README.md:\n1\t# The old harbour\n2\t\n3\tTwo quays and a tram.',
    shows: 'The old harbour',
  },
  {
    types: ['StrReplaceEditor'],
    args: { command: 'create', path: '/workspace/src/boats.js', file_text: "export const BOATS = ['Marie', 'Ole'];\n" },
    result: 'File created successfully at: /workspace/src/boats.js',
    shows: 'BOATS',
  },
  {
    // On the user's machine the list travels as text.
    names: ['MultiEdit'],
    args: { file_path: 'src/tides.js', edits: JSON.stringify(edits) },
    result: { success: true, total_replacements: 2 },
    shows: 'DEPTH',
  },
  {
    types: ['CCMultiEdit', 'MultiStrReplace'],
    args: { file_path: '/workspace/src/tides.js', edits },
    result: 'Applied 2 edits',
    shows: 'DEPTH',
  },
  {
    types: ['FileStrReplace', 'StrReplaceMemory'],
    args: { path: memory, old_str: 'The ferry needs 2 m.', new_str: 'The ferry needs 2.4 m.' },
    result: 'Replaced',
    shows: '2.4 m',
  },
  {
    types: ['InsertMemory'],
    args: { path: memory, insert_line: 3, insert_text: 'The tram runs until midnight.' },
    result: 'Inserted',
    shows: 'The tram runs until midnight.',
  },
  {
    types: ['RenameMemory'],
    args: { old_path: memory, new_path: '/memories/old-harbour.md' },
    result: 'Renamed',
    shows: 'old-harbour.md',
  },
];
