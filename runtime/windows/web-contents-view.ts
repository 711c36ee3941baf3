import { WebContents } from '../contents/web-contents.ts';
import type { Part } from '../part.ts';
import { parseColor } from './color.ts';
import { View } from './view.ts';

/** A view that shows a page. */
export class WebContentsView extends View implements Part<Electron.WebContentsView> {
  readonly contents: WebContents;

  constructor({ webContents, webPreferences }: Electron.WebContentsViewConstructorOptions = {}) {
    super();
    this.contents = (webContents as unknown as WebContents | undefined) ?? new WebContents(webPreferences);
  }

  /** None once the page has gone, whatever the types say. */
  get webContents() {
    return (this.contents.isDestroyed() ? undefined : this.contents) as unknown as Electron.WebContents;
  }

  override setBackgroundColor(color: string) {
    this.contents.setBackground(parseColor(color));
  }

  protected override isGone() {
    return this.contents.isDestroyed();
  }
  protected override *ownPage({ x, y, isVisible }: { x: number; y: number; isVisible: boolean }) {
    if (this.contents.isDestroyed()) return;
    const { width, height } = this.getBounds();
    const place = { ...this.contents.element, x, y, width, height, isVisible, radius: this.radius };
    yield { contents: this.contents, place };
  }
}
