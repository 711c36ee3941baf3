/** The menus that are open. The agent's browser is drawn above every page and steps aside where one would lie under it. */
const menus = new Set<readonly Element[]>();
const listeners = new Set<() => void>();

const tell = () => {
  for (const listener of listeners) listener();
};

/** Enters an open menu at its place, with those that belong to it. The answer takes it out again. */
export function holdOpenMenu(menu: readonly Element[]): () => void {
  menus.add(menu);
  tell();
  return () => {
    menus.delete(menu);
    tell();
  };
}

export function subscribeOpenMenus(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Whether an open menu lies over some of this element. */
export function hasMenuOver(element: Element): boolean {
  const place = element.getBoundingClientRect();
  return [...menus].flat().some((menu) => {
    const { left, right, top, bottom } = menu.getBoundingClientRect();
    return left < place.right && right > place.left && top < place.bottom && bottom > place.top;
  });
}
