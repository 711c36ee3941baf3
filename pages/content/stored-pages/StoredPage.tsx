import { type ComponentProps, useEffect, useRef } from 'react';
import { onRunEnd } from '#pages/chat/events/run-end.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { ServedPage } from './ServedPage.tsx';
import { useFollowedPage } from './use-followed-page.ts';
import { withNeighbours } from './with-neighbours.ts';

interface StoredPageProps extends Omit<ComponentProps<typeof ServedPage>, 'place' | 'ref'> {
  /** Where the page lies; what lies beside it there comes along. */
  readonly address: string;
}

/** A page that the agent wrote into a workspace of the service. Its links lead to the others there. */
export function StoredPage({ text, address, ...page }: StoredPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const shown = useFollowedPage(frame, text, address);
  const { data: whole, reload } = useLoaded(
    () => withNeighbours(shown.text, shown.address),
    [shown.text, shown.address],
  );
  // Its styles and scripts may be new.
  useEffect(() => onRunEnd(reload), [reload]);
  return whole !== undefined && <ServedPage key={shown.address} {...page} ref={frame} text={whole} />;
}
