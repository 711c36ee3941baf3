import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { sendRequest } from './send-request.ts';

export interface MetricEvent {
  readonly name: string;
  readonly tags: Readonly<Record<string, string>>;
}

/** Nobody waits for a metric or hears of its failure; a refused one must not sign anybody out either. */
export async function reportMetric(event: MetricEvent): Promise<ApiEnvelope> {
  const answer = await sendRequest({ method: 'POST', path: '/trelvo/api/v1/metric/report', body: event });
  return answer.data as ApiEnvelope;
}
