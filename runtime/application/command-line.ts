import type { Part } from '../part.ts';
import { switches } from './start-arguments.ts';

/** The switches of this start, and those that the application adds for itself. */
export class CommandLine implements Part<Electron.CommandLine> {
  readonly #switches = new Map(switches);

  appendSwitch(name: string, value = '') {
    this.#switches.set(name, value);
  }
  appendArgument() {}
  hasSwitch(name: string) {
    return this.#switches.has(name);
  }
  getSwitchValue(name: string) {
    return this.#switches.get(name) ?? '';
  }
  removeSwitch(name: string) {
    this.#switches.delete(name);
  }
}
