import { createRoot } from 'react-dom/client';
import { startDocumentPage } from './document-page.ts';
import { PdfPage } from './PdfPage.tsx';

await startDocumentPage();
createRoot(document.getElementById('root') as HTMLElement).render(
  <PdfPage address={new URLSearchParams(location.search).get('file') ?? ''} />,
);
