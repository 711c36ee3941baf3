/** A new list: the old one and, in their order, those additions that it does not contain. */
export function appendUniqueEntries(list: readonly string[], additions: readonly string[] = []): string[] {
  return [...list, ...additions.filter((addition) => !list.includes(addition))];
}

export const mergeCommandAllowList = appendUniqueEntries;
export const mergeFilePermissionList = appendUniqueEntries;
