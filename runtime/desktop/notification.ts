import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';
import { findDesktopProgram } from './find-program.ts';
import { record } from './record.ts';
import { runProgram } from './run-program.ts';

/** Those that have been shown. A test can click one: `notifications[0].emit('click', {})`. */
export const notifications: Notification[] = [];

export class Notification extends EventEmitter implements Part<Electron.Notification> {
  title: string;
  body: string;
  silent: boolean;
  icon: unknown;
  urgency: 'normal' | 'critical' | 'low';

  constructor(options: Electron.NotificationConstructorOptions = {}) {
    super();
    this.title = options.title ?? '';
    this.body = options.body ?? '';
    this.silent = options.silent ?? false;
    this.icon = options.icon;
    this.urgency = options.urgency ?? 'normal';
  }

  static isSupported() {
    return true;
  }

  show() {
    const { title, body, silent } = this;
    record('notification.show', { title, body, silent });
    notifications.push(this);
    this.emit('show', {});
    const program = findDesktopProgram('notify-send');
    if (program) void this.#showOnDesktop(program);
  }

  /** The program waits and prints the action that was clicked. */
  async #showOnDesktop(program: string) {
    const icon = typeof this.icon === 'string' ? [`--icon=${this.icon}`] : [];
    const args = ['--wait', '--action=default=Open', `--urgency=${this.urgency}`, ...icon, '--', this.title, this.body];
    const { output } = await runProgram(program, args);
    this.emit(output === 'default' ? 'click' : 'close', {});
  }

  close() {
    this.emit('close', {});
  }
}
