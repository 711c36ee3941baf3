import { EventEmitter } from 'node:events';
import type { FramePlace } from '../pages/host-page.ts';
import type { Part } from '../part.ts';
import type { WebContents } from '../contents/web-contents.ts';

type Offset = { readonly x: number; readonly y: number; readonly isVisible: boolean };
type PlacedContents = { readonly contents: WebContents; readonly place: FramePlace };

/** A rectangle in a window that holds other views. It emits 'change' whenever the window has to be arranged anew. */
export class View extends EventEmitter implements Part<Electron.View> {
  #children: View[] = [];
  #bounds: Electron.Rectangle = { x: 0, y: 0, width: 0, height: 0 };
  #isVisible = true;
  protected radius = 0;
  #parent: View | undefined;

  get children() {
    return this.#children as unknown as Electron.View[];
  }

  /** The last one lies on top. A view that is already here moves, one that lies elsewhere comes over. */
  addChildView(child: Electron.View, index = Infinity) {
    const view = child as unknown as View;
    if (view.isGone()) throw new Error("Can't add a destroyed child view to a parent view");
    if (view.#parent && view.#parent !== this) view.#parent.removeChildView(child);
    const others = this.#children.filter((one) => one !== view);
    this.#children = others.toSpliced(index, 0, view);
    view.#parent = this;
    this.changed();
  }

  removeChildView(child: Electron.View) {
    const view = child as unknown as View;
    if (view.#parent !== this) return;
    view.#parent = undefined;
    this.#children = this.#children.filter((one) => one !== view);
    this.changed();
  }

  getBounds() {
    return { ...this.#bounds };
  }
  setBounds({ x, y, width, height }: Electron.Rectangle) {
    this.#bounds = { x, y, width, height };
    this.emit('bounds-changed');
    this.changed();
  }
  getVisible() {
    return this.#isVisible;
  }
  setVisible(isVisible: boolean) {
    this.#isVisible = isVisible;
    this.changed();
  }
  setBorderRadius(radius: number) {
    this.radius = radius;
    this.changed();
  }
  setBackgroundColor(_color: string) {} // only views with a page are drawn

  protected changed() {
    if (this.#parent) this.#parent.changed();
    else this.emit('change');
  }

  /** All pages in and below this view, from bottom to top. */
  *placed(offset: Offset = { x: 0, y: 0, isVisible: true }): Generator<PlacedContents> {
    const { x, y } = this.#bounds;
    const own = { x: offset.x + x, y: offset.y + y, isVisible: offset.isVisible && this.#isVisible };
    yield* this.ownPage(own);
    for (const child of this.#children) yield* child.placed(own);
  }

  /** Its page has ended, or has closed itself. */
  protected isGone() {
    return false;
  }
  protected *ownPage(_place: Offset): Generator<PlacedContents> {}
}
