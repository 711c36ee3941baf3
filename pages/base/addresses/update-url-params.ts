interface Changes {
  /** Without names, all parameters go. */
  readonly deleteParams?: readonly string[];
  readonly replaceParams?: Readonly<Record<string, string | number | undefined>>;
}

/** Changes the query of the page's address in place: no reload, no new history entry. */
export function updateUrlParams({ deleteParams = [], replaceParams = {} }: Changes = {}) {
  const address = new URL(location.href);
  const names = deleteParams.length > 0 ? deleteParams : [...address.searchParams.keys()];
  for (const name of names) address.searchParams.delete(name);
  for (const [name, value] of Object.entries(replaceParams)) {
    if (name && value !== undefined) address.searchParams.set(name, String(value));
  }
  history.replaceState(history.state, '', address);
}
