import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions, pinExpert } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Puts an expert into the sidebar or takes it out: at once, and back again if the service refuses. */
export async function setPinned(expert: Expert, isPinned: boolean): Promise<void> {
  if (!isLoggedIn()) return openLogin();
  const { dispatch } = appStore;
  const { id } = expert;
  const place = appStore.getState().expert.pinnedExperts.findIndex((pinned) => pinned.id === id);
  dispatch(expertActions.updateLocalPinStatus({ expert, isPinned }));
  try {
    const answer = await dispatch(pinExpert({ expert_id: id, is_pinned: isPinned })).unwrap();
    if (isAccepted(answer)) return toast.success(t(isPinned ? 'pin_expert_success' : 'unpin_expert_success'));
    toast.error(answer.base_resp?.status_msg || t(isPinned ? 'pin_expert_failed' : 'unpin_expert_failed'));
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to pin expert:', error);
  }
  dispatch(expertActions.updateLocalPinStatus({ expert, isPinned: !isPinned, place: Math.max(place, 0) }));
  return undefined;
}
