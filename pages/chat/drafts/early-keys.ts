import { WRITING_PLACES } from '#pages/ui/writing-places.ts';
import { changeText } from './drafts.ts';

/** What is typed there is meant for it. */
const WRITING = `${WRITING_PLACES}, select, [role="dialog"], [role="dialog"] *`;

/**
 * Keeps the letters that the user types from now on and that nothing on the page would get: people write as soon as they
 * have clicked on a task, which must be found first. `giveTo` names the draft that they are for; it also gets what comes
 * until its box has the focus, or the user does something else.
 */
export function keepEarlyKeys() {
  let early = '';
  let draft: string | undefined;
  const listening = new AbortController();
  const stop = () => listening.abort();

  const take = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, altKey, target } = event;
    if (key === 'Shift' || (target as Element).matches(WRITING)) return;
    if (key.length > 1 || ctrlKey || metaKey || altKey) return stop();
    // A blank would press the button that was clicked.
    event.preventDefault();
    if (draft) changeText(draft, (typed) => typed + key);
    else early += key;
    return undefined;
  };
  const options = { capture: true, signal: listening.signal };
  addEventListener('keydown', take, options);
  addEventListener('pointerdown', stop, options);
  addEventListener('focusin', () => draft && stop(), options);

  const giveTo = (name: string) => {
    draft = name;
    if (early) changeText(name, (typed) => typed + early);
  };
  return { giveTo, stop };
}
