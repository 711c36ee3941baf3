import { z } from 'zod';
import { type Operations, post } from '../server/operation.ts';

export const metricOperations: Operations = {
  // Also reported when there is no session: that is what some of the metrics are about.
  'metric/report': post(
    { name: z.string().min(1), tags: z.record(z.string(), z.string()).nullish() },
    () => ({}),
    'signed',
  ),
};
