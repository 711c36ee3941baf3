import { expect, test } from 'vitest';
import { type CellSheet, readBlock } from './sheet-cells.ts';

const formats: readonly [format: string, text: string][] = [
  ['¥#,##0', '¥45,000'],
  ['#,##0.0 ₽', '45,000.0 ₽'],
  ['yyyy年m月d日', '2023年3月15日'],
  ['"年"0', '年45000'],
  ['[$¥-804]#,##0', '¥45,000'],
  ['0 CO2', '45000'],
];

test.each(formats)('a number is shown in its format, also an odd one: %s', (z, text) => {
  const sheet: CellSheet = { '!data': [[{ t: 'n', v: 45_000, z }]] };
  expect(readBlock(sheet, 0, 0)).toEqual([[{ text, align: 'right' }]]);
});
