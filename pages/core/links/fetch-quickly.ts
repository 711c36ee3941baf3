/** Fetches an address that has to begin its answer in time; reading the answer may take longer. */
export async function fetchQuickly(address: string, limit: number): Promise<Response> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), limit);
  try {
    const response = await fetch(address, { signal: abort.signal });
    if (!response.ok) throw new Error(`Status ${response.status}`);
    return response;
  } finally {
    clearTimeout(timer);
  }
}
