/** Remembers what was fetched for a while; whoever asks for it meanwhile shares one request. */
export class TimedCache {
  readonly #maxAge: number;
  readonly #maxSize: number;
  readonly #entries = new Map<string, { readonly value: string; readonly expires: number }>();
  readonly #pending = new Map<string, Promise<string>>();

  constructor(maxAge: number, maxSize: number) {
    this.#maxAge = maxAge;
    this.#maxSize = maxSize;
  }

  /** The known value, or what `fetchValue` gives; a failure is not remembered. */
  load(key: string, fetchValue: () => Promise<string>): Promise<string> {
    const known = this.#entries.get(key);
    if (known && known.expires > Date.now()) return Promise.resolve(known.value);
    const request = this.#pending.get(key) ?? this.#fetch(key, fetchValue);
    this.#pending.set(key, request);
    return request;
  }

  async #fetch(key: string, fetchValue: () => Promise<string>): Promise<string> {
    try {
      const value = await fetchValue();
      this.#entries.delete(key);
      this.#entries.set(key, { value, expires: Date.now() + this.#maxAge });
      const [oldest] = this.#entries.keys();
      if (this.#entries.size > this.#maxSize && oldest !== undefined) this.#entries.delete(oldest);
      return value;
    } finally {
      this.#pending.delete(key);
    }
  }
}
