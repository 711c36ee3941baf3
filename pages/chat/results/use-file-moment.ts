import { useEffect, useState } from 'react';
import { useReturnToPage } from '#pages/ui/loading/use-return-to-page.ts';
import { onCallEnd } from '../events/call-end.ts';
import { onRunEnd } from '../events/run-end.ts';

/**
 * Another number whenever files may have changed: a step or a run of the agent has ended, or the user comes back from
 * another program.
 */
export function useFileMoment(): number {
  const [moment, setMoment] = useState(0);
  useReturnToPage(() => setMoment((last) => last + 1));
  useEffect(() => {
    const next = () => setMoment((last) => last + 1);
    const ends = [onCallEnd(next), onRunEnd(next)];
    return () => ends.forEach((stop) => stop());
  }, []);
  return moment;
}
