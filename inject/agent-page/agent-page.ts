import type { Acting } from './acting.ts';
import type { Aiming } from './aiming.ts';
import type { Covering } from './covering.ts';
import type { Finding } from './finding.ts';
import type { Reading } from './reading.ts';

/**
 * What the agent's browser finds in each page that it visits. It lies in a world of its own, where neither the page's
 * scripts nor what they did to built-in functions count. The functions that define it travel there as text, so each
 * stands alone.
 */
export type AgentPage = Finding & Aiming & Acting & Reading & Covering;

declare global {
  var agentPage: AgentPage;
}
