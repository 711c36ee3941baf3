import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';
import { displayEvents, primaryDisplay } from '../windows/display.ts';

export class Screen extends EventEmitter implements Part<Electron.Screen> {
  constructor() {
    super();
    this.setMaxListeners(0);
    displayEvents.on('changed', () =>
      this.emit('display-metrics-changed', {}, primaryDisplay(), ['bounds', 'workArea']),
    );
  }

  getPrimaryDisplay() {
    return primaryDisplay();
  }
  getAllDisplays() {
    return [primaryDisplay()];
  }
  getDisplayNearestPoint() {
    return primaryDisplay();
  }
  getDisplayMatching() {
    return primaryDisplay();
  }
  getCursorScreenPoint() {
    return { x: 0, y: 0 };
  }
  screenToDipPoint(point: Electron.Point) {
    return point;
  }
  dipToScreenPoint(point: Electron.Point) {
    return point;
  }
}
export const screen = new Screen();
