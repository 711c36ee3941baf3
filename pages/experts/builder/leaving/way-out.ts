import { type ExpertFormData, isComplete, isSameForm, isUntouched, withDefaults } from '../draft-form.ts';
import type { LeaveQuestion } from './use-leaving.ts';

interface Leaving {
  readonly isEditMode: boolean;
  readonly isLoaded: boolean;
  readonly isTalkLoaded: boolean;
  /** Also if it isn't sent yet. */
  readonly hasTalked: boolean;
  /** The draft as it was found. */
  readonly first?: ExpertFormData;
  readonly now: ExpertFormData;
}

/** What leaving comes to. Only a draft that is known to be new and empty goes without a question. */
export function wayOut(leaving: Leaving): 'leave' | 'delete' | LeaveQuestion {
  const { isEditMode, isLoaded, isTalkLoaded, hasTalked, first, now } = leaving;
  if (!isLoaded || !first) return 'leave';
  if (isEditMode && isSameForm(withDefaults(first, now.modelOption), now)) return 'leave';
  if (!isEditMode && isTalkLoaded && !hasTalked && isUntouched(now)) return 'delete';
  if (isComplete(now)) return 'publish';
  return isEditMode ? 'edit-incomplete' : 'create-incomplete';
}
