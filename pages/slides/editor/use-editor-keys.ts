import { useEffect, useEffectEvent } from 'react';
import type { SlideEditorMessage } from '#contract/frames/slide-editor.ts';
import { historyCommand, isSaveKey } from '../slide-keys.ts';

interface EditorKeys {
  /** Hears what the slide tells. */
  readonly listen: (onMessage: (message: SlideEditorMessage) => void) => () => void;
  readonly travel: (direction: 'UNDO' | 'REDO') => void;
  readonly save: () => void;
  /** Writes into the text that is edited. */
  readonly type: (letter: string) => void;
}

/** Fields for words keep a history of their own; those in which one chooses a value have none. */
const WORD_FIELDS = 'textarea, input:not([readonly], [role=spinbutton])';

const TAKES_LETTERS = 'textarea, input:not([readonly]), [role=dialog], [role=dialog] *';

/** A letter means nothing to the buttons and sliders of the toolbar; a blank presses some of them. */
const isForText = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key.length === 1 &&
  (key !== ' ' || target === document.body) &&
  !(ctrlKey || metaKey || altKey) &&
  !(target as Element).matches(TAKES_LETTERS);

/** The keys of the slide also work beside it. */
export function useEditorKeys({ listen, travel, save, type }: EditorKeys): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isInWords = (event.target as Element).matches(WORD_FIELDS);
    const direction = isInWords ? undefined : historyCommand(event);
    if (direction) travel(direction);
    else if (isSaveKey(event)) save();
    else if (isForText(event)) type(event.key);
    else return;
    event.preventDefault();
  });
  const saveFromSlide = useEffectEvent(save);
  useEffect(() => listen((message) => message.type === 'SAVE_WANTED' && saveFromSlide()), [listen]);
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event);
    addEventListener('keydown', listener);
    return () => removeEventListener('keydown', listener);
  }, []);
}
