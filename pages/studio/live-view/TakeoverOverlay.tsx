import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { LiveViewPlace } from './LiveViewPlace.tsx';
import styles from './TakeoverOverlay.module.css';

/** Lies over the chat while the user works in the agent's browser. What stands below it says how long, and gives it back. */
export function TakeoverOverlay({ children }: { readonly children: ReactNode }) {
  return (
    <section aria-label={t('browser_view_tab')} className={styles.overlay}>
      <div className={styles.room}>
        <div className={styles.browser}>
          <LiveViewPlace isTakenOver />
        </div>
      </div>
      {children}
    </section>
  );
}
