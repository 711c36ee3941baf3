import { RegisterFlag } from '#contract/records/sign-in-codes.ts';
import type { SignInRecord } from '#contract/records/user.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { type LoginFailReason, LoginResultType } from './sign-in-codes.ts';

/** By what means the user signs in, in the words of the event. */
type Method = Readonly<Record<string, string>>;

export function reportSignIn({ isRegister, realUserID }: SignInRecord, method: Method): void {
  void trackEvent({ id: 'login_result', result_type: LoginResultType.SUCCESS, ...method });
  if (isRegister !== RegisterFlag.YES) return;
  for (const id of isChinaEdition() ? ['agent_register', 'web_register'] : ['agent_register'])
    void trackEvent({ id, quenlo_user_id: realUserID });
}

export function reportFailedSignIn(reason: LoginFailReason, method: Method): void {
  void trackEvent({ id: 'login_result', result_type: LoginResultType.FAIL, fail_reason: reason, ...method });
}
