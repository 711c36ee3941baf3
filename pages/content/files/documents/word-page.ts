import { parseAsync, renderDocument } from 'docx-preview';
import { t } from '#pages/base/translate.ts';
import { startDocumentPage, tellHost } from './document-page.ts';
import { namePictures } from './picture-texts.ts';
import { type ListLevel, makeReadable } from './readable-bullets.ts';
import { darkenLinks } from './readable-links.ts';
import './word-page.css';

const OPTIONS = {
  inWrapper: true,
  ignoreWidth: true,
  ignoreHeight: true,
  // They are web pages inside the document, with their scripts.
  renderAltChunks: false,
  keepOrigin: true,
};

interface WordDocument {
  readonly numberingPart?: { readonly domNumberings: readonly ListLevel[] };
  /** With the file's own text, as "keepOrigin" asks. */
  readonly documentPart: { readonly _xmlDocument: Document };
}

const container = document.getElementById('docx-container') as HTMLElement;

function say(text: string, className: string): void {
  const line = document.createElement('p');
  line.className = className;
  line.textContent = text;
  container.replaceChildren(line);
}

async function showDocument(address: string): Promise<void> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`HTTP error! Status: ${response.status}`);
  const word = (await parseAsync(await response.blob(), OPTIONS)) as WordDocument;
  word.numberingPart?.domNumberings.forEach(makeReadable);
  container.replaceChildren(...(await renderDocument(word, OPTIONS)));
  namePictures(container, word.documentPart._xmlDocument);
  darkenLinks(container);
  console.info('DOCX 渲染完成');
}

await startDocumentPage();
const address = new URLSearchParams(location.search).get('url');
if (address) {
  say(t('document_loading'), 'loading');
  try {
    await showDocument(address);
  } catch (error) {
    console.error('Rendering failed:', error);
    say(t('document_failed', (error instanceof Error && error.message) || 'Unknown error'), 'failure');
    tellHost({ type: 'document:failed' });
  }
} else say(t('document_no_address'), 'loading');
