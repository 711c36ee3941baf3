type MayLeave = () => Promise<boolean>;

let guard: MayLeave | undefined;

const object = (event: BeforeUnloadEvent) => event.preventDefault();

/**
 * The page holds work that would be lost with it. Until the answer is called, this asks before the page gives way to
 * another one, and the shell before it is loaded again or its tab closes.
 */
export function guardLeaving(mayLeave: MayLeave): () => void {
  guard = mayLeave;
  addEventListener('beforeunload', object);
  void tabAPI.reportUnsaved(true);
  return () => {
    if (guard !== mayLeave) return;
    guard = undefined;
    removeEventListener('beforeunload', object);
    void tabAPI.reportUnsaved(false);
  };
}

export const mayLeavePage: MayLeave = async () => (guard ? guard() : true);
