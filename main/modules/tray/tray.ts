import { type NativeImage, nativeImage, Tray } from 'electron';
import { getResourcePath } from './resource-path.ts';

interface Picture {
  readonly name: string;
  /** Scales a picture that was made for other places. */
  readonly size?: number;
}

const PICTURES: Partial<Record<NodeJS.Platform, readonly Picture[]>> = {
  darwin: [{ name: 'trayTemplate.png' }, { name: 'icon.icns', size: 22 }],
  win32: [{ name: 'tray.ico' }, { name: 'tray.png' }, { name: 'icon.ico', size: 32 }],
};
const OTHER_PICTURES: readonly Picture[] = [{ name: 'tray.png' }, { name: 'icon.icns', size: 22 }];

function getTrayIcon(): NativeImage | undefined {
  for (const { name, size } of PICTURES[process.platform] ?? OTHER_PICTURES) {
    const image = nativeImage.createFromPath(getResourcePath(name));
    if (image.isEmpty()) continue;
    const icon = size ? image.resize({ width: size, height: size }) : image;
    // The menu bar recolours a template for its light and dark appearance.
    if (process.platform === 'darwin') icon.setTemplateImage(true);
    return icon;
  }
  return undefined;
}

let tray: Tray | undefined;

export const hasTray = () => tray !== undefined;

export function destroyTray() {
  tray?.destroy();
  tray = undefined;
}

/** Puts the icon into the tray; without a picture there is none, and the application goes on. */
export function createTray(onClick: () => void) {
  destroyTray();
  try {
    const icon = getTrayIcon();
    if (!icon) {
      console.error('[Tray] Failed to load any tray icon');
      return;
    }
    tray = new Tray(icon);
    tray.setToolTip('Orbisk Agent');
    tray.on('click', onClick);
    console.log('[Tray] Created successfully');
  } catch (error) {
    console.error('[Tray] Failed to create:', error);
  }
}
