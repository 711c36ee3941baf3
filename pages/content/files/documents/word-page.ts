import { t } from '#pages/base/translate.ts';
import { followDocument, startDocumentPage, tellViewer } from './document-page.ts';
import { showWord } from './show-word.ts';

const container = document.getElementById('docx-container') as HTMLElement;

function say(text: string, className: string): void {
  const line = document.createElement('p');
  line.className = className;
  line.textContent = text;
  container.replaceChildren(line);
}

async function showFile(address: string): Promise<void> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`HTTP error! Status: ${response.status}`);
  await showWord(await response.blob(), container);
  console.info('DOCX 渲染完成');
}

async function open(address: string): Promise<void> {
  const scroller = document.scrollingElement;
  const top = scroller?.scrollTop ?? 0;
  try {
    await showFile(address);
    scroller?.scrollTo({ top });
  } catch (error) {
    console.error('Rendering failed:', error);
    say(t('document_failed', (error instanceof Error && error.message) || 'Unknown error'), 'failure');
    tellViewer({ type: 'document:failed' });
  }
}

await startDocumentPage();
say(t('document_loading'), 'loading');
followDocument('url', (address) => {
  if (address) void open(address);
  else say(t('document_no_address'), 'loading');
});
