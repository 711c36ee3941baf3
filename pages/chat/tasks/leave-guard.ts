import { guardEnding } from '#pages/core/guard-ending.ts';

type MayLeave = () => Promise<boolean>;

let guard: MayLeave | undefined;

/**
 * The page holds work that would be lost with it. Until the answer is called, this asks before the page gives way to
 * another one, and the shell before it is loaded again or its tab closes.
 */
export function guardLeaving(mayLeave: MayLeave): () => void {
  const endGuard = guardEnding();
  const guarding = new AbortController();
  const { signal } = guarding;
  const letGo = () => {
    if (signal.aborted) return;
    guarding.abort();
    guard = undefined;
    endGuard();
  };
  guard = mayLeave;

  // Some mice have a button that leads back.
  const holdBack = async (event: NavigateEvent) => {
    if (event.navigationType !== 'traverse' || !event.cancelable) return;
    event.preventDefault();
    const { key } = event.destination;
    if (!(await mayLeave())) return;
    letGo();
    navigation.traverseTo(key);
  };
  navigation.addEventListener('navigate', (event) => void holdBack(event), { signal });
  return letGo;
}

export const holdsUnsavedWork = (): boolean => guard !== undefined;
export const mayLeavePage: MayLeave = async () => (guard ? guard() : true);
