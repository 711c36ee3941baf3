import type { ComponentProps } from 'react';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { ServedPage } from './ServedPage.tsx';
import { withNeighbours } from './with-neighbours.ts';

interface StoredPageProps extends Omit<ComponentProps<typeof ServedPage>, 'place'> {
  /** Where the page lies; what lies beside it there comes along. */
  readonly address: string;
}

/** A page that the agent wrote into a workspace of the service. */
export function StoredPage({ text, address, ...page }: StoredPageProps) {
  const { data: whole } = useLoaded(() => withNeighbours(text, address), [text, address]);
  return whole !== undefined && <ServedPage {...page} text={whole} />;
}
