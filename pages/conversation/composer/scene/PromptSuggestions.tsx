import clsx from 'clsx';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { useHomeScenes } from '#pages/core/use-home-scenes.ts';
import { suggestedPrompts } from './suggested-prompts.ts';
import styles from './scene.module.css';

const SHOW_TIME = 5000;

/** Examples that take turns in the empty prompt box; the Tab key takes the one that is shown. */
export function PromptSuggestions({ onSelectPrompt }: { readonly onSelectPrompt: (prompt: string) => void }) {
  const scenes = useHomeScenes();
  const prompts = useMemo(() => suggestedPrompts(scenes), [scenes]);
  const [turn, setTurn] = useState(0);
  const place = useRef<HTMLDivElement>(null);
  const count = prompts.length;
  const shown = turn % (count || 1);

  useEffect(() => {
    if (count < 2) return undefined;
    const timer = setInterval(() => setTurn((last) => last + 1), SHOW_TIME);
    return () => clearInterval(timer);
  }, [count]);

  const take = useEffectEvent((event: KeyboardEvent) => {
    const prompt = prompts[shown];
    const isPlainTab = event.key === 'Tab' && !event.shiftKey && !event.ctrlKey && !event.altKey && !event.metaKey;
    const isInEditor = (event.target as Element).matches('[role="textbox"]');
    if (!prompt || !isPlainTab || !isInEditor || event.isComposing) return;
    event.preventDefault();
    event.stopPropagation();
    onSelectPrompt(prompt);
    void trackEvent({ id: 'chat_input_query_content', query_content: prompt });
  });
  useEffect(() => {
    const box = place.current?.parentElement;
    const listening = new AbortController();
    box?.addEventListener('keydown', (event) => take(event), { capture: true, signal: listening.signal });
    return () => listening.abort();
  }, [count]);

  if (count === 0) return null;
  return (
    <div ref={place} className={styles.suggestions} aria-hidden>
      {prompts.map((prompt, index) => (
        <p
          key={index}
          className={clsx(
            styles.suggestion,
            index === shown && styles.shown,
            count > 1 && turn > 0 && index === (shown + count - 1) % count && styles.leaving,
          )}
        >
          <span className={styles.prompt}>{prompt}</span>
          <kbd className={styles.key}>tab</kbd>
        </p>
      ))}
    </div>
  );
}
