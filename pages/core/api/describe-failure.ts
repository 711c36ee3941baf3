import { t } from '#pages/base/translate.ts';
import type { RequestError } from './request-error.ts';

/** What a failed request means to the user. */
export function describeFailure({ message, response }: RequestError): string {
  if (!response) return t(message === 'Request timeout' ? 'request_timeout' : 'network_error');
  if (response.status === 429) return t('too_many_requests');
  if (response.status === 503) return t('send_failed_by_no_available_agent');
  return response.status > 299 ? t('service_has_problem') : message;
}
