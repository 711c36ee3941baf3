/** An element of a hosted site, as its element picker describes it. */
export interface PickedElement {
  /** Lower case. */
  tagName: string;
  /** In the viewport of the site, CSS px. */
  rect: Record<'left' | 'top' | 'right' | 'bottom' | 'width' | 'height' | 'x' | 'y', number>;
  selector: string;
  text: string;
  attributes: Record<string, string>;
  url: string;
  path: string;
  timestamp: number;
}
