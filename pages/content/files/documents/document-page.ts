import type { DocumentPageMessage } from '#contract/frames/document-page.ts';
import { setLanguage } from '#pages/base/language.ts';
import { loadTexts } from '#pages/base/translate.ts';
import { tokenStyleSheet } from '#pages/ui/theme/tokens.ts';

/** The choices of the page around this one stand behind the "#": they can change while the document stays. */
const readChoices = () => new URLSearchParams(location.hash.slice(1));

export const tellViewer = (message: DocumentPageMessage) => parent.postMessage(message, location.origin);

/** Prepares a page that shows a document: colours, texts, and links that lead out of it. */
export async function startDocumentPage(): Promise<void> {
  const style = document.createElement('style');
  style.textContent = tokenStyleSheet();
  document.head.prepend(style);
  const showTheme = () => {
    document.documentElement.className = readChoices().get('theme') === 'dark' ? 'dark' : 'light';
  };
  addEventListener('hashchange', showTheme);
  showTheme();
  document.addEventListener('click', followLink);
  const language = readChoices().get('language') ?? 'en';
  document.documentElement.lang = language;
  setLanguage(language);
  await loadTexts();
}

/** Shows the document that the query names, and later whichever takes its place: then it stands behind the "#". */
export function followDocument(parameter: string, show: (address: string) => void): void {
  const find = () => readChoices().get('document') ?? new URLSearchParams(location.search).get(parameter) ?? '';
  let shown = find();
  addEventListener('hashchange', () => {
    const address = find();
    if (address === shown) return;
    shown = address;
    show(address);
  });
  show(shown);
}

/** A link must not replace the document, and one inside it not the choices behind the "#". */
function followLink(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest('a') : null;
  const address = link?.getAttribute('href');
  if (!link || !address || event.defaultPrevented) return;
  event.preventDefault();
  if (address.startsWith('#')) document.getElementById(decodeURIComponent(address.slice(1)))?.scrollIntoView();
  else tellViewer({ type: 'document:open-link', url: link.href });
}
