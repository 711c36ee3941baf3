import { EventEmitter } from 'node:events';
import { app } from '../application/app.ts';
import { contentsEvents, WebContents } from '../contents/web-contents.ts';
import type { Part } from '../part.ts';
import type { KeyReport } from '../pages/browser-keys.ts';
import type { MenuModel } from '../pages/host-menus.ts';
import { BaseWindow, windowEvents } from '../windows/base-window.ts';
import { BrowserWindow } from '../windows/browser-window.ts';
import { keyName, parseAccelerator } from './accelerator.ts';
import { record } from './record.ts';

type Template = Electron.MenuItemConstructorOptions | Electron.MenuItem;
type Role = NonNullable<Electron.MenuItemConstructorOptions['role']>;
type RoleFacts = { label: string; accelerator?: string; act?: () => void };

const focusedWindow = () => BrowserWindow.getFocusedWindow();
const edit = (command: 'undo' | 'redo' | 'cut' | 'copy' | 'paste' | 'delete' | 'selectAll') => () =>
  WebContents.focused?.[command]();

/** The standard items. Editing keys are left to the page, which knows them itself. */
const ROLES: Partial<Record<Lowercase<Role>, RoleFacts>> = {
  undo: { label: 'Undo', act: edit('undo') },
  redo: { label: 'Redo', act: edit('redo') },
  cut: { label: 'Cut', act: edit('cut') },
  copy: { label: 'Copy', act: edit('copy') },
  paste: { label: 'Paste', act: edit('paste') },
  delete: { label: 'Delete', act: edit('delete') },
  selectall: { label: 'Select All', act: edit('selectAll') },
  minimize: { label: 'Minimize', accelerator: 'CmdOrCtrl+M', act: () => focusedWindow()?.minimize() },
  close: { label: 'Close Window', accelerator: 'CmdOrCtrl+W', act: () => focusedWindow()?.close() },
  quit: { label: 'Quit', accelerator: 'CmdOrCtrl+Q', act: () => app.quit() },
  reload: { label: 'Reload', accelerator: 'CmdOrCtrl+R', act: () => focusedWindow()?.reload() },
  forcereload: { label: 'Force Reload', accelerator: 'Shift+CmdOrCtrl+R', act: () => focusedWindow()?.reload() },
  toggledevtools: { label: 'Toggle Developer Tools', accelerator: 'Ctrl+Shift+I' },
  togglefullscreen: {
    label: 'Toggle Full Screen',
    accelerator: 'F11',
    act: () => focusedWindow()?.setFullScreen(!focusedWindow()?.isFullScreen()),
  },
  about: { label: 'About', act: () => app.showAboutPanel() },
};

let lastCommandId = 0;

export class MenuItem implements Part<Electron.MenuItem> {
  static readonly all = new Map<number, MenuItem>();
  readonly commandId = ++lastCommandId;
  readonly id: string;
  readonly role: Electron.MenuItem['role'];
  readonly type: Electron.MenuItem['type'];
  readonly accelerator: string | null;
  readonly registerAccelerator: boolean;
  readonly submenu: Electron.Menu;
  readonly click: (...args: unknown[]) => void;
  label: string;
  sublabel: string;
  toolTip: string;
  enabled: boolean;
  visible: boolean;
  checked: boolean;

  constructor(options: Electron.MenuItemConstructorOptions) {
    const { role, submenu } = options;
    const standard = role && ROLES[role.toLowerCase() as Lowercase<Role>];
    this.role = role as Electron.MenuItem['role'];
    this.id = options.id ?? '';
    this.type = options.type ?? (submenu ? 'submenu' : 'normal');
    this.label = options.label ?? standard?.label ?? role ?? '';
    this.sublabel = options.sublabel ?? '';
    this.toolTip = options.toolTip ?? '';
    this.accelerator = options.accelerator ?? standard?.accelerator ?? null;
    this.registerAccelerator = options.registerAccelerator ?? true;
    this.enabled = options.enabled ?? true;
    this.visible = options.visible ?? true;
    this.checked = options.checked ?? false;
    const items = Array.isArray(submenu) ? Menu.buildFromTemplate(submenu) : submenu;
    this.submenu = items as Electron.Menu;
    MenuItem.all.set(this.commandId, this);
    if (this.accelerator) parseAccelerator(this.accelerator); // a wrong one fails here, as in Electron
    this.click = () => {
      if (!this.enabled) return;
      if (this.type === 'checkbox') this.checked = !this.checked;
      const window = focusedWindow() ?? undefined;
      if (standard?.act) standard.act();
      else options.click?.(this as unknown as Electron.MenuItem, window, {} as Electron.KeyboardEvent);
    };
  }
}

export class Menu extends EventEmitter implements Part<Electron.Menu> {
  static #application: Menu | null = null;
  readonly #items: MenuItem[] = [];

  static buildFromTemplate(template: Template[]) {
    const menu = new Menu();
    for (const item of template) {
      const made = item instanceof MenuItem ? item : new MenuItem(item as Electron.MenuItemConstructorOptions);
      menu.append(made as unknown as Electron.MenuItem);
    }
    return menu as unknown as Electron.Menu;
  }
  static setApplicationMenu(menu: Electron.Menu | null) {
    Menu.#application = menu as unknown as Menu | null;
    for (const window of BaseWindow.all.values()) window.showMenu(Menu.#application?.toModel());
  }
  static getApplicationMenu() {
    return Menu.#application as unknown as Electron.Menu | null;
  }

  get items() {
    return this.#items as unknown as Electron.MenuItem[];
  }
  append(item: Electron.MenuItem) {
    this.insert(this.#items.length, item);
  }
  insert(position: number, item: Electron.MenuItem) {
    this.#items.splice(position, 0, item as unknown as MenuItem);
  }
  getMenuItemById(id: string): Electron.MenuItem | null {
    const found = this.flatten().find((item) => item.id === id);
    return (found as unknown as Electron.MenuItem | undefined) ?? null;
  }
  popup({ window, x = 0, y = 0 }: Electron.PopupOptions = {}) {
    const labels = this.#items.map(({ label }) => label);
    record('menu.popup', labels);
    const place = (window ?? BaseWindow.getFocusedWindow()) as unknown as BaseWindow | null;
    place?.popUpMenu(this.toModel(), x, y);
    this.emit('menu-will-show', {});
  }
  closePopup() {
    this.emit('menu-will-close', {});
  }

  toModel(): MenuModel {
    const shown = this.#items.filter(({ visible }) => visible);
    return shown.map(({ commandId, label, accelerator, type, enabled, checked, submenu }) => ({
      commandId,
      label: label.replace(/&(.)/g, '$1'), // marks the letter for the Alt key
      accelerator: accelerator?.replace(/CmdOrCtrl|CommandOrControl|Control/i, 'Ctrl') ?? '',
      isSeparator: type === 'separator',
      isEnabled: enabled,
      isChecked: checked,
      submenu: (submenu as unknown as Menu | undefined)?.toModel(),
    }));
  }

  flatten(): MenuItem[] {
    return this.#items.flatMap((item) => [item, ...((item.submenu as unknown as Menu | undefined)?.flatten() ?? [])]);
  }

  /** Finds an item by the labels on the way to it, for tests. */
  static find(...labels: string[]) {
    let menu = Menu.#application;
    let item: MenuItem | undefined;
    for (const label of labels) {
      item = (menu?.items as unknown as MenuItem[] | undefined)?.find((one) => one.label === label);
      menu = (item?.submenu as unknown as Menu | undefined) ?? null;
    }
    return item;
  }

  /** Runs the item whose accelerator was pressed and that no page has taken. */
  static handleKey({ control, alt, shift, meta, key }: KeyReport) {
    const pressed = { ctrl: control, alt, shift, meta };
    const modifiers = new Set(Object.entries(pressed).flatMap(([name, isPressed]) => (isPressed ? [name] : [])));
    const name = keyName({ modifiers, key: key.toLowerCase() });
    const item = Menu.#application
      ?.flatten()
      .find((one) => one.accelerator && one.registerAccelerator && parseAccelerator(one.accelerator).name === name);
    item?.click();
  }
}

windowEvents.on('opened', (window: BaseWindow) => {
  const menu = Menu.getApplicationMenu() as unknown as Menu | null;
  if (menu) window.showMenu(menu.toModel());
  window.host.on('command', (commandId: number) => MenuItem.all.get(commandId)?.click());
});
contentsEvents.on('unhandled-key', (report: KeyReport) => Menu.handleKey(report));
