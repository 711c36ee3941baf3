import { read } from '@e965/xlsx';

globalThis.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
  const book = read(data, { dense: true, cellHTML: false });
  globalThis.postMessage(book.SheetNames.length);
};
