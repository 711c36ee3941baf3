import type { QueryValues } from './public-parameters.ts';

/** The path with further parameters, form-encoded in their order; absent values are left out. */
export function appendQueryString(path: string, parameters: QueryValues): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(parameters)) {
    if (value !== undefined) query.append(name, String(value));
  }
  if (query.size === 0) return path;
  return `${path}${path.includes('?') ? '&' : '?'}${query}`;
}
