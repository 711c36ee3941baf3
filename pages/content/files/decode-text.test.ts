import { expect, test } from 'vitest';
import { openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { decodeText } from './decode-text.ts';

const wide = (text: string) => Buffer.from(text, 'utf16le');

test.each<[name: string, bytes: Uint8Array, encoding?: string, text?: string]>([
  ['a log with colours', Buffer.from('\u001B[32mdone\u001B[0m\n'), 'utf-8', '\u001B[32mdone\u001B[0m\n'],
  ['a Japanese mail', Buffer.from('Re: \u001B$B$3$s$K$A$O\u001B(B\n'), 'iso-2022-jp', 'Re: こんにちは\n'],
  ['a wide text without a mark', wide('Tide;Time\r\n'), 'utf-16le', 'Tide;Time\r\n'],
  ['one the other way round', wide('Tide;Time\r\n').swap16(), 'utf-16be', 'Tide;Time\r\n'],
  ['a Chinese one', wide('一天一夜。\n潮汐'), 'utf-16le', '一天一夜。\n潮汐'],
  ['samples of a sound', new Uint8Array(new Int16Array([32, 0, 300, 65, 10, -7]).buffer)],
  ['a picture', Buffer.from('\u0089PNG\r\n\u001A\n\0\0\0\rIHDR', 'latin1')],
])('%s is read as what it is', async (_name, bytes, encoding, text) => {
  openNodePage(new ScriptedShell().globals());
  expect(await decodeText(bytes)).toEqual(encoding && { text, encoding });
});
