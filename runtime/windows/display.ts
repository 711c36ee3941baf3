/** The one screen. Without an X server Chromium gets this size, too. */
let size = { width: 1600, height: 1000 };

export function setDisplaySize(width: number, height: number) {
  size = { width, height };
}

export function primaryDisplay(): Electron.Display {
  const bounds = { x: 0, y: 0, ...size };
  return {
    id: 1,
    label: 'Screen',
    bounds,
    workArea: bounds,
    workAreaSize: size,
    size,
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
