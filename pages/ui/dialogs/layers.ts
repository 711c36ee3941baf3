/**
 * Stacking order of what floats over a page, counted from a base. The control library puts menus, option lists and
 * tips 30 to 70 above it. A frame that lies higher raises the base of its content with `LayerProvider`.
 */
export const LAYERS = { base: 1000, dialog: 1, tooltip: 40, modal: 100, sheet: 150 } as const;
