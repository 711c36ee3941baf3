import { createRoot } from 'react-dom/client';
import { followDocument, startDocumentPage } from './document-page.ts';
import { PdfPage } from './PdfPage.tsx';

await startDocumentPage();
const root = createRoot(document.getElementById('root') as HTMLElement);
followDocument('file', (address) => root.render(<PdfPage address={address} />));
