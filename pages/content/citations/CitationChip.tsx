import { type KeyboardEvent, type MouseEvent, useEffect, useId, useState } from 'react';
import { openUrl } from '#pages/core/open-url.ts';
import { useMessageAround } from '../markdown/message-context.ts';
import { searchItemSource } from '../steps/search-sources.ts';
import styles from './CitationChip.module.css';
import { SourceCarousel } from './SourceCarousel.tsx';

/** Time to get from the chip to its sources. */
const CLOSE_DELAY_MS = 100;

/** Names the source of a sentence. Pointer and focus show what it says there, a click opens it. */
export function CitationChip({ numbers }: { readonly numbers: string }) {
  const { sources } = useMessageAround();
  const [place, setPlace] = useState({ index: 0, step: 0 });
  const [isWanted, setIsWanted] = useState(false);
  const isOpen = useLatePart(isWanted);
  const [chip, setChip] = useState<HTMLElement | null>(null);
  const id = useId();

  const cited = numbers
    .split(',')
    .map((number) => sources?.[number.trim()])
    .filter((item) => item !== undefined);
  const shown = cited[place.index];
  if (!shown) return null;

  const move = (step: number) =>
    setPlace(({ index }) => ({ index: (index + step + cited.length) % cited.length, step }));
  const open = (event: MouseEvent) => {
    // The text around it may open something, too.
    event.stopPropagation();
    setIsWanted(false);
    openUrl(shown.link ?? '');
  };
  const press = (event: KeyboardEvent) => {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (event.key === 'Escape') setIsWanted(false);
    if (!step || cited.length < 2) return;
    event.preventDefault();
    move(step);
  };
  const hold = { onPointerEnter: () => setIsWanted(true), onPointerLeave: () => setIsWanted(false) };

  return (
    <>
      <button
        ref={setChip}
        type="button"
        className={styles.chip}
        aria-expanded={isOpen}
        aria-describedby={isOpen ? id : undefined}
        onClick={open}
        onFocus={({ target }) => target.matches(':focus-visible') && setIsWanted(true)}
        onBlur={() => setIsWanted(false)}
        onKeyDown={press}
        {...hold}
      >
        {searchItemSource(shown)}
        {cited.length > 1 && ` +${cited.length - 1}`}
      </button>
      {isOpen && chip && (
        <SourceCarousel id={id} chip={chip} list={cited} place={place} onMove={move} onOpen={open} hold={hold} />
      )}
    </>
  );
}

/** Begins with the wish, and ends a little after it. */
function useLatePart(isWanted: boolean): boolean {
  const [isOpen, setIsOpen] = useState(isWanted);
  if (isWanted && !isOpen) setIsOpen(true);
  useEffect(() => {
    if (isWanted) return undefined;
    const timer = setTimeout(() => setIsOpen(false), CLOSE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isWanted]);
  return isOpen;
}
