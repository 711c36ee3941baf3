import type { SampleRows } from './sample-row.ts';

const NOTES = '# Berths\n\n- **North quay**: two boats\n- South quay: closed until May\n';
const CODE =
  "export const BERTHS = ['north', 'south'];\n\nexport function isFree(berth) {\n  return berth === 'north';\n}\n";
const FILES = ['src/berths.js', 'notes/berths.md'];

export const fileTexts: SampleRows = () => [
  {
    names: ['Read'],
    types: ['CCRead'],
    args: { file_path: 'src/berths.js', offset: 2, with_line_numbers: true },
    result: { success: true, content: '3|export function isFree(berth) {', lines_read: 1, total_lines: 5 },
    shows: 'export function isFree',
  },
  {
    types: ['ReadFile'],
    args: { filepath: '/workspace/notes/berths.md' },
    result: { content: NOTES },
    shows: 'North quay',
  },
  {
    types: ['View'],
    args: { command: 'view', path: '/workspace/src/berths.js' },
    result: 'Contents of /workspace/src/berths.js:\n3: export function isFree(berth) {\n4:   return false;\n5: }',
    shows: 'export function isFree',
  },
  {
    types: ['ReadMultipleFiles'],
    args: { file_list: FILES },
    result: [CODE, NOTES],
    shows: 'North quay',
  },
  {
    names: ['Write'],
    types: ['CCWrite', 'WriteFile'],
    args: { file_path: 'src/berths.js', content: CODE },
    result: { success: true, bytes_written: CODE.length, file_path: 'src/berths.js' },
    shows: 'export function isFree',
  },
  {
    types: ['WriteMultipleFiles'],
    args: {
      explanation: 'The berths, and a note about them',
      files: [
        { path: 'src/berths.js', content: CODE },
        { path: 'notes/berths.md', content: NOTES },
      ],
    },
    result: 'Wrote 2 files',
    shows: 'The berths, and a note about them',
  },
  {
    types: ['Create', 'CreateMemory', 'ViewMemory'],
    args: { path: '/memories/berths.md', file_text: NOTES },
    result: 'Created',
    shows: 'North quay',
  },
  {
    types: ['AppendFile', 'Append'],
    args: { path: '/workspace/notes/berths.md', content: '- West quay: new since June\n' },
    result: 'Appended',
    shows: 'West quay',
  },
  {
    types: ['ListWorkspace'],
    args: { path: '/workspace' },
    result: [
      { name: 'notes', type: 'directory' },
      { name: 'berths.js', type: 'file' },
    ],
    shows: 'berths.js',
  },
  {
    names: ['Glob'],
    types: ['CCGlob'],
    args: { pattern: '**/berths.*' },
    result: { success: true, files: FILES, count: 2 },
    shows: 'notes/berths.md',
  },
  {
    names: ['Grep'],
    args: { pattern: 'quay', output_mode: 'content' },
    result: {
      success: true,
      matches: [{ file: 'notes/berths.md', line: 3, column: 8, content: '- **North quay**: two boats' }],
      total_matches: 1,
    },
    shows: 'notes/berths.md:3',
  },
  {
    names: ['Grep'],
    args: { pattern: 'quay', output_mode: 'count' },
    result: { success: true, counts: [{ file: 'notes/berths.md', count: 2 }], total_matches: 2 },
    shows: 'notes/berths.md',
  },
  {
    types: ['CCGrep'],
    args: { pattern: 'quay' },
    result: { results: 'notes/berths.md:3:- **North quay**: two boats' },
    shows: 'North quay',
  },
  {
    names: ['convert', 'convert_docx_to_md'],
    types: ['FileConvert'],
    args: { input_file: 'price-list.docx', output_file: 'price-list.md' },
    result: 'Converted price-list.docx to price-list.md',
    shows: 'Converted price-list.docx',
  },
  {
    names: ['render_mermaid'],
    types: ['RenderMermaid'],
    args: { code: 'graph LR; sea --> harbour', output_file: 'way.png' },
    result: 'Rendered way.png',
    shows: 'Rendered way.png',
  },
];
