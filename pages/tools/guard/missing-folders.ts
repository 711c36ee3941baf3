import type { Place } from './allowed-folders.ts';

const FIRST_FOLDER = /^(?:[a-z]:)?[\\/][^\\/]+/i;

/**
 * Places whose first folder is not on this machine, such as `/api/users`: most are addresses on a server. Where it is not
 * even sure that a path is meant, all of it has to be there.
 */
export async function findMissing(
  places: readonly Place[],
  isText: (place: Place) => boolean,
): Promise<ReadonlySet<Place>> {
  const folders = places.map((place) =>
    isText(place) ? (place.place ?? '') : (FIRST_FOLDER.exec(place.place ?? '')?.[0] ?? ''),
  );
  const wanted = [...new Set(folders.filter(Boolean))];
  if (wanted.length === 0) return new Set();
  const { exists = [] } = await fileToolAPI.resolvePaths({ paths: wanted });
  return new Set(places.filter((_place, index) => exists[wanted.indexOf(folders[index] ?? '')] === false));
}
