import { resolvePlace } from './resolve-place.ts';

const lastChanges = new Map<string, Promise<unknown>>();

/** Changes of one file wait for each other, by whatever path it is named. */
export async function inTurn<Result>(path: string, change: () => Promise<Result>): Promise<Result> {
  const place = await resolvePlace(path);
  const result = (lastChanges.get(place) ?? Promise.resolve()).then(change);
  const settled = result
    .catch(() => {})
    .then(() => {
      if (lastChanges.get(place) === settled) lastChanges.delete(place);
    });
  lastChanges.set(place, settled);
  return result;
}
