import type { Place } from './allowed-folders.ts';

const FIRST_FOLDER = /^(?:[a-z]:)?[\\/][^\\/]+/i;

/** Places whose first folder is not on this machine, such as `/api/users`: most are addresses on a server. */
export async function findMissing(places: readonly Place[]): Promise<ReadonlySet<Place>> {
  const folders = places.map(({ place }) => FIRST_FOLDER.exec(place ?? '')?.[0] ?? '');
  const wanted = [...new Set(folders.filter(Boolean))];
  if (wanted.length === 0) return new Set();
  const { exists = [] } = await fileToolAPI.resolvePaths({ paths: wanted });
  return new Set(places.filter((_place, index) => exists[wanted.indexOf(folders[index] ?? '')] === false));
}
