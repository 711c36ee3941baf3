import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';

/** On Linux there are no calls for the system's permissions. */
export class SystemPreferences extends EventEmitter implements Part<Electron.SystemPreferences> {
  getAnimationSettings() {
    return { shouldRenderRichAnimation: true, scrollAnimationsEnabledBySystem: true, prefersReducedMotion: false };
  }
}
export const systemPreferences = new SystemPreferences();
