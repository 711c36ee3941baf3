/** A menu as the host page draws it. */
export type MenuModel = readonly {
  readonly commandId: number;
  readonly label: string;
  readonly accelerator: string;
  readonly isSeparator: boolean;
  readonly isEnabled: boolean;
  readonly isChecked: boolean;
  readonly submenu: MenuModel | undefined;
}[];
export type Menus = {
  /** The menu bar of the window; none without a menu. */
  setBar: (menu: MenuModel | undefined) => void;
  /** Opens a menu at a point; the command that is chosen is reported. */
  popUp: (menu: MenuModel, x: number, y: number) => void;
  close: () => void;
};
declare global {
  var menus: Menus;
  var reportCommand: ((commandId: string) => void) | undefined;
}
export const MENU_BAR_HEIGHT = 28;

/**
 * Menus in the host page, above all views. A layer below an open menu takes the click that closes it.
 * The function travels there as text, so it stands alone.
 */
export function hostMenus(barHeight: number) {
  let open: HTMLElement[] = [];

  const add = (parent: HTMLElement, className: string, text = '') => {
    const element = document.createElement('div');
    element.className = className;
    element.textContent = text;
    parent.append(element);
    return element;
  };
  const closeFrom = (depth: number) => {
    for (const element of open.splice(depth)) element.remove();
  };
  const choose = (commandId: number) => {
    closeFrom(0);
    globalThis.reportCommand?.(String(commandId));
  };

  function show(menu: MenuModel, x: number, y: number, depth: number) {
    closeFrom(depth);
    if (!open.length) {
      const layer = add(document.body, 'menu-layer');
      layer.addEventListener('mousedown', () => closeFrom(0));
      open.push(layer);
    }
    const list = add(document.body, 'menu');
    open.push(list);
    for (const item of menu) {
      if (item.isSeparator) {
        add(list, 'menu-separator');
        continue;
      }
      const row = add(list, item.isEnabled ? 'menu-item' : 'menu-item disabled');
      add(row, 'menu-check', item.isChecked ? '✓' : '');
      add(row, 'menu-label', item.label);
      add(row, 'menu-key', item.submenu ? '▸' : item.accelerator);
      row.addEventListener('mouseenter', () => {
        const { right, top } = row.getBoundingClientRect();
        if (item.submenu) show(item.submenu, right, top, open.indexOf(list) + 1);
        else closeFrom(open.indexOf(list) + 1);
      });
      if (item.isEnabled && !item.submenu) row.addEventListener('click', () => choose(item.commandId));
    }
    const { width, height } = list.getBoundingClientRect();
    list.style.left = `${Math.max(0, Math.min(x, innerWidth - width))}px`;
    list.style.top = `${Math.max(0, Math.min(y, innerHeight - height))}px`;
  }

  globalThis.menus = {
    setBar(menu) {
      document.querySelector('.menu-bar')?.remove();
      if (!menu) return;
      const bar = add(document.body, 'menu-bar');
      for (const { label, submenu } of menu) {
        const title = add(bar, 'menu-title', label);
        const openBelow = () => submenu && show(submenu, title.offsetLeft, barHeight, 0);
        title.addEventListener('mousedown', openBelow);
        title.addEventListener('mouseenter', () => open.length && openBelow());
      }
    },
    popUp: (menu, x, y) => show(menu, x, y, 0),
    close: () => closeFrom(0),
  };
  addEventListener('blur', () => closeFrom(0));
  addEventListener('keydown', ({ key }) => key === 'Escape' && closeFrom(0));

  const style = document.createElement('style');
  style.textContent = `
    .menu-bar, .menu { font: 13px/20px system-ui, sans-serif; color: #222; background: #f4f4f4; user-select: none; }
    .menu-bar { position: absolute; inset: 0 0 auto; z-index: 9000; display: flex; height: ${barHeight}px; }
    .menu-title { padding: 4px 10px; }
    .menu-title:hover, .menu-item:hover { background: #dcdcdc; }
    .menu-layer { position: absolute; inset: ${barHeight}px 0 0; z-index: 9000; }
    .menu { position: absolute; z-index: 9001; padding: 4px 0; border: 1px solid #bbb; box-shadow: 0 3px 10px #0003; }
    .menu-item { display: flex; padding: 3px 12px 3px 4px; }
    .menu-item.disabled { color: #999; }
    .menu-check { width: 20px; text-align: center; }
    .menu-label { flex: 1; margin-right: 32px; white-space: nowrap; }
    .menu-key { color: #888; }
    .menu-separator { margin: 4px 0; border-top: 1px solid #ccc; }
    @media (prefers-color-scheme: dark) {
      .menu-bar, .menu { color: #eee; background: #2b2b2b; }
      .menu-title:hover, .menu-item:hover { background: #444; }
      .menu { border-color: #555; }
      .menu-separator { border-color: #555; }
    }`;
  document.documentElement.append(style);
}
