import { renderAsync } from 'docx-preview';
import { loadTexts } from '#pages/base/translate.ts';
import { PdfView } from '#pages/content/files/documents/pdf-view.ts';
import { showWord } from '#pages/content/files/documents/show-word.ts';
import { frame } from '../page-time.ts';
import 'pdfjs-dist/web/pdf_viewer.css';

const word = document.getElementById('docx-container') as HTMLElement;
const pdf = document.getElementById('pdf') as HTMLDivElement;

/** Milliseconds until a Word file is on the screen: by our page, or by the library alone. */
async function timeWord(address: string, isBare: boolean): Promise<number> {
  const file = await (await fetch(address)).blob();
  word.replaceChildren();
  await frame();
  const start = performance.now();
  await (isBare ? renderAsync(file, word) : showWord(file, word));
  await frame();
  await frame();
  return performance.now() - start;
}

/** Milliseconds until the first page of a PDF file has been drawn. Each file takes a new page of the browser. */
async function timePdf(address: string): Promise<number> {
  const file = URL.createObjectURL(await (await fetch(address)).blob());
  const start = performance.now();
  await new PdfView(pdf).open(file, () => {}, new AbortController().signal);
  while (!pdf.querySelector('[data-page-number="1"][data-loaded]')) await frame();
  return performance.now() - start;
}

const bench = { timeWord, timePdf };
export type Bench = typeof bench;

await loadTexts();
Object.assign(globalThis, { bench });
