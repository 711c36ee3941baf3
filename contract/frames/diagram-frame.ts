/** The frame that draws diagrams is a page of its own, in a folder of its own. */
export const DIAGRAM_FRAME_PATH = '/_diagrams/';

/** Comes with a port, over which the frame answers. */
export interface DiagramRequest {
  readonly code: string;
  readonly isDark: boolean;
}

export interface DrawnDiagram {
  readonly svg: string;
  /** The drawing as a picture, at a data address: the page shows it without laying out the SVG. */
  readonly preview: string;
  readonly width: number;
  readonly height: number;
  /** What its text calls it. */
  readonly title?: string;
}

export type DiagramAnswer = DrawnDiagram | { readonly error: string };
