import { t } from '#pages/base/translate.ts';
import { describeFailure } from '#pages/core/api/describe-failure.ts';
import { RequestError } from '#pages/core/api/request-error.ts';

/** Why something failed, in words for the user. */
export function reasonOf(error: unknown): string {
  if (error instanceof RequestError) return describeFailure(error);
  return (error as Error).message || t('service_has_problem');
}
