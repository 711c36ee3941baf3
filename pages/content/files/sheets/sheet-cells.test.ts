import { expect, test } from 'vitest';
import { type CellSheet, dateFormatOf, readBlock } from './sheet-cells.ts';

const formats: readonly [format: string, text: string, locale?: string][] = [
  ['m/d/yy', '3/15/2023', 'en-US'],
  ['m/d/yy h:mm', '15.3.2023 0:00', 'de-DE'],
  ['m/d/yy', '15/03/2023', 'en-GB'],
  ['m/d/yy', '2023/3/15', 'zh-CN'],
  ['m/d/yyyy', '3/15/2023', 'de-DE'],
  ['¥#,##0', '¥45,000'],
  ['#,##0.0 ₽', '45,000.0 ₽'],
  ['yyyy年m月d日', '2023年3月15日'],
  ['"年"0', '年45000'],
  ['[$¥-804]#,##0', '¥45,000'],
  ['0 CO2', '45000'],
];

test.each(formats)('a number is shown in its format, also an odd one: %s', (z, text, locale) => {
  const sheet: CellSheet = { systemDate: locale && dateFormatOf(locale), '!data': [[{ t: 'n', v: 45_000, z }]] };
  expect(readBlock(sheet, 0, 0)).toEqual([[{ text, align: 'right' }]]);
});
