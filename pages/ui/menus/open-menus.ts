interface OpenMenu {
  /** Its elements, with those of the menus that belong to it. */
  readonly find: () => Iterable<Element>;
  readonly close: () => void;
}

/** The menus that are open. The agent's browser is drawn above every page and steps aside where one would lie under it. */
const menus = new Set<OpenMenu>();
const listeners = new Set<() => void>();

const tell = () => {
  for (const listener of listeners) listener();
};

/** Enters an open menu. The answer takes it out again. */
export function holdOpenMenu(menu: OpenMenu): () => void {
  menus.add(menu);
  tell();
  return () => {
    menus.delete(menu);
    tell();
  };
}

/** For a dialog that opens by itself: menus are drawn above dialogs, and would cover it. */
export function closeOpenMenus(): void {
  for (const { close } of menus) close();
}

/** Menus stand at the end of the page, far from what opens them. */
export const isInOpenMenu = (element: Element): boolean =>
  [...menus].some(({ find }) => [...find()].some((menu) => menu.contains(element)));

/**
 * Tells whether an open menu lies over some of an element. While one is open it looks at every frame: menus are drawn and
 * placed late, and open others.
 */
export function watchMenusOver(find: () => Element | null, onLook: (isCovered: boolean) => void): () => void {
  let frame = 0;
  const look = () => {
    cancelAnimationFrame(frame);
    const element = find();
    onLook(element !== null && hasMenuOver(element));
    if (menus.size > 0) frame = requestAnimationFrame(look);
  };
  listeners.add(look);
  return () => {
    listeners.delete(look);
    cancelAnimationFrame(frame);
  };
}

function hasMenuOver(element: Element): boolean {
  const place = element.getBoundingClientRect();
  return [...menus].some(({ find }) =>
    [...find()].some((menu) => {
      const { left, right, top, bottom } = menu.getBoundingClientRect();
      return left < place.right && right > place.left && top < place.bottom && bottom > place.top;
    }),
  );
}
