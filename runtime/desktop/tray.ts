import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';
import { record } from './record.ts';

/** Those that exist now. A test can click one: `trays[0].emit('click', {})`. */
export const trays: Tray[] = [];

/** Plain X11 desktops have no place for it, so it is only kept. */
export class Tray extends EventEmitter implements Part<Electron.Tray> {
  image: unknown;
  toolTip = '';
  title = '';
  contextMenu: Electron.Menu | null = null;

  constructor(image: Electron.NativeImage | string) {
    super();
    this.image = image;
    record('tray.create');
    trays.push(this);
  }

  setImage(image: Electron.NativeImage | string) {
    this.image = image;
  }
  setPressedImage() {}
  setToolTip(toolTip: string) {
    this.toolTip = toolTip;
  }
  setTitle(title: string) {
    this.title = title;
  }
  getTitle() {
    return this.title;
  }
  setContextMenu(menu: Electron.Menu | null) {
    this.contextMenu = menu;
  }
  popUpContextMenu(menu?: Electron.Menu) {
    record(
      'tray.popUpContextMenu',
      (menu ?? this.contextMenu)?.items.map(({ label }) => label),
    );
  }
  closeContextMenu() {}
  setIgnoreDoubleClickEvents() {}
  getBounds() {
    return { x: 0, y: 0, width: 0, height: 0 };
  }
  destroy() {
    if (this.isDestroyed()) return;
    record('tray.destroy');
    trays.splice(trays.indexOf(this), 1);
  }
  isDestroyed() {
    return !trays.includes(this);
  }
}
