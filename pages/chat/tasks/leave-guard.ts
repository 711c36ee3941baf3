type MayLeave = () => Promise<boolean>;

let guard: MayLeave | undefined;

/** Has this asked before the page in this tab gives way to another one. */
export function guardLeaving(mayLeave: MayLeave): () => void {
  guard = mayLeave;
  return () => {
    if (guard === mayLeave) guard = undefined;
  };
}

export const mayLeavePage: MayLeave = async () => (guard ? guard() : true);
