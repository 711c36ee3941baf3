import { AnnotationMode, getDocument, PasswordResponses, type PDFDocumentProxy, PDFWorker } from 'pdfjs-dist';
import pdfWorker from 'pdfjs-dist/build/pdf.worker.min.mjs?url';
import { EventBus, PDFFindController, PDFLinkService, PDFViewer } from 'pdfjs-dist/web/pdf_viewer.mjs';

/** Character maps, fonts and decoders of the library, without which Chinese pages stay blank. */
const PARTS = new URL('/pdf/', location.href).href;

const PAGE_WIDTH = 'page-width';

export interface PasswordRequest {
  readonly wasWrong: boolean;
  readonly answer: (password: string) => void;
}

/** A PDF file on the screen, drawn into an element that scrolls. */
export class PdfView {
  /** Tells what changes, and takes the questions of the search. */
  readonly eventBus = new EventBus();
  readonly #links = new PDFLinkService({ eventBus: this.eventBus });
  readonly #viewer: PDFViewer;
  // Given an address, the library would only start its worker on a site of the web.
  readonly #worker = PDFWorker.create({ port: new Worker(pdfWorker, { type: 'module' }) });
  #shown?: PDFDocumentProxy;

  constructor(container: HTMLDivElement) {
    const { eventBus } = this;
    const linkService = this.#links;
    const findController = new PDFFindController({ eventBus, linkService });
    // Form fields show what they hold, but take nothing: it could not be saved.
    const annotationMode = AnnotationMode.ENABLE;
    this.#viewer = new PDFViewer({ container, eventBus, linkService, findController, annotationMode });
    linkService.setViewer(this.#viewer);
    new ResizeObserver(() => {
      if (this.#viewer.currentScaleValue === PAGE_WIDTH) this.fitWidth();
      this.#viewer.update();
    }).observe(container);
  }

  /** Shows a file, one that takes the place of another at the same spot and size, unless `signal` says it is outdated. */
  async open(address: string, askPassword: (request: PasswordRequest) => void, signal: AbortSignal): Promise<void> {
    // Read while the worker starts: the library itself would begin only then.
    const data = await (await fetch(address, { signal })).arrayBuffer();
    const task = getDocument({
      data,
      worker: this.#worker,
      useSystemFonts: false,
      cMapUrl: `${PARTS}cmaps/`,
      standardFontDataUrl: `${PARTS}standard_fonts/`,
      wasmUrl: `${PARTS}wasm/`,
      iccUrl: `${PARTS}iccs/`,
    });
    task.onPassword = (answer: (password: string) => void, reason: number) => {
      if (signal.aborted) void task.destroy();
      else askPassword({ answer, wasWrong: reason === PasswordResponses.INCORRECT_PASSWORD });
    };
    const pdf = await task.promise;
    // It fails in a file without pages, for which the viewer would wait for ever.
    await pdf.getPage(1);
    if (signal.aborted) void task.destroy();
    signal.throwIfAborted();

    const viewer = this.#viewer;
    const { container, currentScaleValue: scale } = viewer;
    const { scrollTop, scrollLeft } = container;
    const last = this.#shown;
    this.#shown = pdf;
    const hasPages = new Promise((resolve) => this.eventBus.on('pagesinit', resolve, { once: true }));
    viewer.setDocument(pdf);
    this.#links.setDocument(pdf);
    await hasPages;
    viewer.currentScaleValue = last ? scale : PAGE_WIDTH;
    if (last) container.scrollTo(scrollLeft, scrollTop);
    await last?.loadingTask.destroy();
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
