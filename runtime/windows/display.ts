import { EventEmitter } from 'node:events';

/** Emits 'changed'. */
export const displayEvents = new EventEmitter();

/** The one screen, and what panels leave of it. Without an X server Chromium gets this size, too. */
let bounds: Electron.Rectangle = { x: 0, y: 0, width: 1600, height: 1000 };
let workArea = bounds;

export function setDisplay(width: number, height: number, free?: Electron.Rectangle) {
  const before = JSON.stringify([bounds, workArea]);
  bounds = { x: 0, y: 0, width, height };
  workArea = free ?? bounds;
  if (JSON.stringify([bounds, workArea]) !== before) displayEvents.emit('changed');
}

const sizeOf = ({ width, height }: Electron.Rectangle) => ({ width, height });

export function primaryDisplay(): Electron.Display {
  return {
    id: 1,
    label: 'Screen',
    bounds,
    workArea,
    workAreaSize: sizeOf(workArea),
    size: sizeOf(bounds),
    scaleFactor: 1,
    rotation: 0,
    internal: false,
    detected: true,
    accelerometerSupport: 'unknown',
    touchSupport: 'unavailable',
    monochrome: false,
    colorDepth: 24,
    colorSpace: '',
    depthPerComponent: 8,
    displayFrequency: 60,
    maximumCursorSize: { width: 0, height: 0 },
    nativeOrigin: { x: 0, y: 0 },
  };
}
