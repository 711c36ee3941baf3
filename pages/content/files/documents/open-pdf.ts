import { AnnotationMode, getDocument, GlobalWorkerOptions, PasswordResponses } from 'pdfjs-dist';
import pdfWorker from 'pdfjs-dist/build/pdf.worker.min.mjs?url';
import { EventBus, PDFFindController, PDFLinkService, PDFViewer } from 'pdfjs-dist/web/pdf_viewer.mjs';

/** Character maps, fonts and decoders of the library, without which Chinese pages stay blank. */
const PARTS = new URL('/pdf/', location.href).href;

const PAGE_WIDTH = 'page-width';

/** A PDF file on the screen. */
export class PdfView {
  /** Tells what changes, and takes the questions of the search. */
  readonly eventBus: EventBus;
  readonly #viewer: PDFViewer;

  constructor(eventBus: EventBus, viewer: PDFViewer) {
    this.eventBus = eventBus;
    this.#viewer = viewer;
    this.fitWidth();
    new ResizeObserver(() => {
      if (viewer.currentScaleValue === PAGE_WIDTH) this.fitWidth();
      viewer.update();
    }).observe(viewer.container);
  }

  get pageCount(): number {
    return this.#viewer.pagesCount;
  }

  get page(): number {
    return this.#viewer.currentPageNumber;
  }

  turnTo(page: number): void {
    if (page >= 1 && page <= this.pageCount) this.#viewer.currentPageNumber = page;
  }

  zoomIn(): void {
    this.#viewer.increaseScale();
  }

  zoomOut(): void {
    this.#viewer.decreaseScale();
  }

  fitWidth(): void {
    this.#viewer.currentScaleValue = PAGE_WIDTH;
  }
}

export interface PasswordRequest {
  readonly wasWrong: boolean;
  readonly answer: (password: string) => void;
}

/** Draws a PDF file into an element that scrolls. */
export async function openPdf(
  address: string,
  container: HTMLDivElement,
  askPassword: (request: PasswordRequest) => void,
): Promise<PdfView> {
  // Given an address, the library would only start its worker on a site of the web.
  GlobalWorkerOptions.workerPort ??= new Worker(pdfWorker, { type: 'module' });
  const task = getDocument({
    url: address,
    useSystemFonts: false,
    cMapUrl: `${PARTS}cmaps/`,
    standardFontDataUrl: `${PARTS}standard_fonts/`,
    wasmUrl: `${PARTS}wasm/`,
    iccUrl: `${PARTS}iccs/`,
  });
  task.onPassword = (answer: (password: string) => void, reason: number) =>
    askPassword({ answer, wasWrong: reason === PasswordResponses.INCORRECT_PASSWORD });
  const pdf = await task.promise;

  const eventBus = new EventBus();
  const linkService = new PDFLinkService({ eventBus });
  const findController = new PDFFindController({ eventBus, linkService });
  // Form fields show what they hold, but take nothing: it could not be saved.
  const annotationMode = AnnotationMode.ENABLE;
  const viewer = new PDFViewer({ container, eventBus, linkService, findController, annotationMode });
  linkService.setViewer(viewer);
  const hasPages = new Promise((resolve) => eventBus.on('pagesinit', resolve, { once: true }));
  viewer.setDocument(pdf);
  linkService.setDocument(pdf);
  await hasPages;
  return new PdfView(eventBus, viewer);
}
