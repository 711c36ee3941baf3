import type { ComponentProps } from 'react';
import type { FamilySession } from '#contract/records/chat.ts';

/** What the row hands to each of its tabs. */
export interface SessionTabProps {
  readonly session: FamilySession;
  /** Properties of the button that opens the session. */
  readonly opener: ComponentProps<'button'>;
}
