import type { PageRoute } from '#contract/routes.ts';
import type { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { DialogName } from './store/dialogs.ts';

/** What higher floors bring along, by kind and name. */
interface Parts {
  dialog: DialogName;
  route: PageRoute;
  /** The content of a tab of the workspace panel. */
  panel: StudioTab;
}

const registered: { readonly [Kind in keyof Parts]: Set<Parts[Kind]> } = {
  dialog: new Set(),
  route: new Set(),
  panel: new Set(),
};

/** Called by `app/` when a page starts. */
export function register<Kind extends keyof Parts>(kind: Kind, names: readonly Parts[Kind][]): void {
  for (const name of names) registered[kind].add(name);
}

/** Whether this build has it, or any of its kind; a control that leads to something missing is not drawn. */
export function isRegistered<Kind extends keyof Parts>(kind: Kind, name?: Parts[Kind]): boolean {
  return name === undefined ? registered[kind].size > 0 : registered[kind].has(name);
}
