import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';

/** Says nothing by itself; tests emit 'suspend', 'resume' and the others. */
export class PowerMonitor extends EventEmitter implements Part<Electron.PowerMonitor> {
  onBatteryPower = false;

  isOnBatteryPower() {
    return this.onBatteryPower;
  }
  getSystemIdleTime() {
    return 0;
  }
  getSystemIdleState() {
    return 'active' as const;
  }
  getCurrentThermalState() {
    return 'nominal' as const;
  }
}
export const powerMonitor = new PowerMonitor();

const started = new Set<number>();
let lastId = 0;
export const powerSaveBlocker: Part<Electron.PowerSaveBlocker> = {
  start() {
    started.add(++lastId);
    return lastId;
  },
  stop: (id) => started.delete(id),
  isStarted: (id) => started.has(id),
};
