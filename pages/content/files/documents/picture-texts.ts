import { t } from '#pages/base/translate.ts';

/** Gives the pictures of a Word page the texts that stand in the file: the reader leaves them out. */
export function namePictures(page: ParentNode, source: Document): void {
  const texts = [...source.getElementsByTagNameNS('*', 'blip')].map((picture) =>
    picture.closest('inline, anchor')?.querySelector('docPr')?.getAttribute('descr'),
  );
  const pictures = [...page.querySelectorAll<HTMLImageElement>('article img')];
  // The reader draws no pictures in shapes: then nobody knows which text belongs where.
  const isEachKnown = texts.length === pictures.length;
  pictures.forEach((picture, index) => {
    picture.alt = (isEachKnown && texts[index]) || t('document_picture');
  });
  // Those of headers and footers come again on every page.
  for (const picture of page.querySelectorAll<HTMLImageElement>('img:not([alt])')) picture.alt = '';
}

/** In points: the notice has room. Formulas of other programs have less. */
const ROOM = { width: 100, height: 30 };

/** Of charts and diagrams the reader leaves the place empty; what is 0 wide there are lines and the like around a text. */
export function nameDrawings(page: ParentNode): void {
  for (const place of page.querySelectorAll<HTMLElement>('p div:empty')) {
    const [width, height] = [place.style.width, place.style.height].map(Number.parseFloat);
    if (!width || !height) continue;
    const isSmall = width < ROOM.width || height < ROOM.height;
    place.className = 'drawing';
    place.title = isSmall ? t('document_drawing') : '';
    place.textContent = isSmall ? '…' : t('document_drawing');
  }
}
