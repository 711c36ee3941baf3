/** The part of the package `x11` that we use; it brings no types. */
declare module 'x11' {
  import type { EventEmitter } from 'node:events';

  type Callback<T> = (error: Error | null, result: T) => void;
  export type XEvent = {
    readonly name: string;
    readonly wid: number;
    readonly atom: number;
    readonly keycode: number;
    readonly buttons: number;
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
  export type Shape = {
    readonly Op: { readonly Set: number };
    readonly Kind: { readonly Bounding: number };
    Rectangles: (
      op: number,
      kind: number,
      window: number,
      x: number,
      y: number,
      rectangles: readonly (readonly [x: number, y: number, width: number, height: number])[],
    ) => void;
  };
  export type Client = EventEmitter & {
    require: (extension: 'shape', callback: Callback<Shape>) => void;
    InternAtom: (onlyIfExists: boolean, name: string, callback: Callback<number>) => void;
    GetProperty: (
      remove: 0,
      window: number,
      atom: number,
      type: number,
      offset: number,
      length: number,
      callback: Callback<{ data: Buffer }>,
    ) => void;
    ChangeProperty: (mode: 0, window: number, atom: number, type: number, unit: 8 | 32, data: Buffer) => void;
    ChangeWindowAttributes: (window: number, values: { eventMask: number }) => void;
    SendEvent: (window: number, propagate: 0 | 1, mask: number, event: Buffer) => void;
    MapWindow: (window: number) => void;
    UnmapWindow: (window: number) => void;
    MoveWindow: (window: number, x: number, y: number) => void;
    TranslateCoordinates: (
      from: number,
      to: number,
      x: number,
      y: number,
      callback: Callback<{ destX: number; destY: number }>,
    ) => void;
    GrabKey: (window: number, ownerEvents: 0 | 1, modifiers: number, keycode: number, pointer: 1, keyboard: 1) => void;
    UngrabKey: (window: number, keycode: number, modifiers: number) => void;
    GetKeyboardMapping: (first: number, count: number, callback: Callback<number[][]>) => void;
  };
  export type Display = {
    readonly client: Client;
    readonly min_keycode: number;
    readonly max_keycode: number;
    readonly screen: readonly { readonly root: number; readonly pixel_width: number; readonly pixel_height: number }[];
  };
  const x11: {
    createClient: (options: object, callback: Callback<Display>) => void;
    eventMask: {
      PropertyChange: number;
      StructureNotify: number;
      SubstructureNotify: number;
      SubstructureRedirect: number;
    };
    keySyms: Record<string, [keysym: number, description?: string]>;
  };
  export default x11;
}
