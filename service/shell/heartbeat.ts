import { type Operations, post } from '../server/operation.ts';

export const heartbeatOperations: Operations = {
  // The shell's own sign of life; it carries no signature.
  'chat/desktop_heartbeat': post({}, () => ({}), 'open'),
};
