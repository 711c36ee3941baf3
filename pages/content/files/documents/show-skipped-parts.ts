import JSZip from 'jszip';

/** Fields, such as the numbers of captions, and what was moved with changes tracked. */
const TEXTS = 'fldSimple, moveTo';
/** Tables, drawings and the like of other programs. */
const OBJECTS = 'object';
/**
 * Some programs write pictures in two forms, and the reader takes the old one, which lies over the text. Inside of a picture
 * it finds neither, and fails: the first may be a PDF file there.
 */
const TWO_FORMS = 'AlternateContent';
const HAS_SKIPPED = new RegExp(`<\\w+:(?:${TEXTS.replace(', ', '|')}|${OBJECTS}|${TWO_FORMS})[\\s>]`);

/** The reader leaves out some parts of a Word file: here they take a form that it draws. */
export async function showSkippedParts(file: Blob): Promise<Blob> {
  const archive = await JSZip.loadAsync(file);
  let hasChanged = false;
  for (const part of archive.file(/^word\/[^/]+\.xml$/)) {
    const source = await part.async('string');
    if (!HAS_SKIPPED.test(source)) continue;
    const page = new DOMParser().parseFromString(source.replace(/^\uFEFF/, ''), 'application/xml');
    if (page.querySelector('parsererror')) continue;
    for (const text of page.querySelectorAll(TEXTS)) rename(text, 'smartTag').append(...text.childNodes);
    for (const object of page.querySelectorAll(OBJECTS)) rename(object, 'drawing').append(placeOf(object));
    for (const element of page.querySelectorAll(TWO_FORMS)) {
      const drawing = element.querySelector('Choice > drawing');
      if (drawing?.querySelector('graphicData > pic')) element.replaceWith(drawing);
      else if (element.closest('pic')) element.replaceWith(...(element.querySelector('Fallback')?.childNodes ?? []));
    }
    hasChanged = true;
    archive.file(part.name, new XMLSerializer().serializeToString(page));
  }
  return hasChanged ? archive.generateAsync({ type: 'blob' }) : file;
}

function rename(element: Element, name: string): Element {
  const renamed = element.ownerDocument.createElementNS(element.namespaceURI, `w:${name}`);
  element.replaceWith(renamed);
  return renamed;
}

const EMU: Readonly<Record<string, number>> = { pt: 12_700, in: 914_400, cm: 360_000, mm: 36_000, px: 9525 };

/** The empty place of a drawing, as large as the picture that stands for the object. */
function placeOf(object: Element): Element {
  const look = object.querySelector('[style]')?.getAttribute('style') ?? '';
  const measure = (side: string) => {
    const [, length = '150', unit = 'pt'] = new RegExp(`(?:^|;)\\s*${side}:([\\d.]+)(\\w\\w)`).exec(look) ?? [];
    return String(Math.round(Number(length) * (EMU[unit] ?? 1)));
  };
  const place = object.ownerDocument.createElement('inline');
  const extent = object.ownerDocument.createElement('extent');
  extent.setAttribute('cx', measure('width'));
  extent.setAttribute('cy', measure('height'));
  place.append(extent);
  return place;
}
