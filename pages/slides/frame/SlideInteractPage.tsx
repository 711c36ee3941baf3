import { useEffect, useRef, useState } from 'react';
import { useLocation } from 'react-router';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { readFrameAddress } from '../frame-address.ts';
import { EditingOverlay } from './editing/EditingOverlay.tsx';
import { InteractManager } from './editing/InteractManager.ts';
import { listenToHost, tellHost } from './host.ts';
import { awaitFromHost } from './load-slide-text.ts';
import styles from './SlideInteractPage.module.css';
import { SlideManager } from './SlideManager.ts';

/** The stage of the slide editor: one slide, and above it what the editor draws. */
export default function SlideInteractPage() {
  const { search } = useLocation();
  const stage = useRef<HTMLDivElement>(null);
  const [editing, setEditing] = useState<InteractManager>();
  const [missing, setMissing] = useState<MissingSlide>();
  useEffect(() => {
    if (!stage.current) return undefined;
    const deck = openDeck(search, stage.current, setMissing);
    setEditing(deck.editing);
    return deck.close;
  }, [search]);
  return (
    <main className={styles.page}>
      <div className={styles.stage}>
        <div ref={stage} id="edit-container" className={styles.layer} />
        {editing && <EditingOverlay editing={editing} />}
        {missing && (
          <div className={styles.missing}>
            <LoadFailure onRetry={missing.loadAgain} />
          </div>
        )}
      </div>
    </main>
  );
}

/** It could not be loaded, and no other is on the stage. */
interface MissingSlide {
  readonly loadAgain: () => void;
}

function openDeck(search: string, stage: HTMLElement, noteMissing: (slide?: MissingSlide) => void) {
  const editing = new InteractManager(() => slides.isUnsaved);
  const deck = readFrameAddress(search);
  const slides = new SlideManager(deck, stage, editing);
  const show = async (slideIndex: number, isFirst: boolean) => {
    noteMissing();
    try {
      const isShown = await slides.switchToSlide(slideIndex);
      if (isShown && !isFirst) tellHost('SLIDE_CHANGED', { slideIndex: slides.shownIndex });
    } catch (error) {
      console.error(`Failed to load slide ${slideIndex}:`, error);
      if (slides.getLoaded()) tellHost('SLIDE_FAILED', { slideIndex });
      else noteMissing({ loadAgain: () => void show(slideIndex, isFirst) });
    }
  };
  const followFiles = async (givenUp: readonly number[] = []) => {
    try {
      await slides.followFiles(givenUp);
    } catch (error) {
      console.error('Failed to read changed slides:', error);
      for (const slideIndex of givenUp) tellHost('SLIDE_FAILED', { slideIndex });
    }
  };
  const stopListening = listenToHost(({ type, payload }) => {
    if (type === 'SWITCH_SLIDE' && payload) void show(payload.slideIndex, false);
    else if (type === 'TOOLBAR_COMMAND' && payload) editing.execute(payload, slides.getLoaded(payload.slideIndex));
    else if (type === 'FILES_CHANGED' && payload) void followFiles(payload.givenUp);
    else if (type === 'DECK_CHANGED' && payload) {
      void show(slides.changeDeck(payload), false);
      // A slide can come back with another text.
      void followFiles();
    } else if (type === 'GET_ALL_EDITED_HTML') tellHost('ALL_EDITED_HTML', slides.getAllEditedHtml());
    else if (type === 'SLIDES_SAVED' && payload) slides.markSaved(payload);
    else if (type === 'SAVE_UNANSWERED' && payload) slides.markUnanswered(payload);
  });
  const [firstPath] = deck.paths;
  if (firstPath && parent !== window) awaitFromHost(firstPath);
  // Now the editor's page knows that somebody listens.
  editing.updateState();
  void show(0, true);
  const close = () => {
    stopListening();
    editing.close();
    slides.close();
  };
  return { editing, close };
}
