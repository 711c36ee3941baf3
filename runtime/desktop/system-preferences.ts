import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';

/** Linux asks nobody for these. */
export class SystemPreferences extends EventEmitter implements Part<Electron.SystemPreferences> {
  getMediaAccessStatus() {
    return 'granted' as const;
  }
  async askForMediaAccess() {
    return true;
  }
  getAnimationSettings() {
    return { shouldRenderRichAnimation: true, scrollAnimationsEnabledBySystem: true, prefersReducedMotion: false };
  }
}
export const systemPreferences = new SystemPreferences();
