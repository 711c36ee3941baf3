/**
 * Runs in a page inside a sandbox, which refuses the browser's storage and so ends every script that asks for it. This one
 * lasts as long as the page. The function travels as text, so it stands alone.
 */
export function provideStorage() {
  class Storage {
    [key: string]: unknown;
    getItem(key: string) {
      return Object.hasOwn(this, key) ? this[key] : null;
    }
    setItem(key: string, value: unknown) {
      this[key] = value;
    }
    removeItem(key: string) {
      delete this[key];
    }
    clear() {
      for (const key of Object.keys(this)) delete this[key];
    }
    key(index: number) {
      return Object.keys(this)[index] ?? null;
    }
    get length() {
      return Object.keys(this).length;
    }
  }
  const asText: ProxyHandler<Storage> = {
    set: (items, key, value) =>
      Reflect.defineProperty(items, key, {
        value: String(value),
        writable: true,
        enumerable: true,
        configurable: true,
      }),
  };
  for (const name of ['localStorage', 'sessionStorage']) {
    Object.defineProperty(globalThis, name, { value: new Proxy(new Storage(), asText), configurable: true });
  }

  const cookies = new Map<string, string>();
  Object.defineProperty(document, 'cookie', {
    get: () => [...cookies].map((cookie) => cookie.join('=')).join('; '),
    set: (line: unknown) => {
      const [, name = '', value = ''] = /^\s*([^=;]*?)\s*=\s*([^;]*)/.exec(String(line)) ?? [];
      const isOver = /;\s*(?:max-age=(?:0|-)|expires=[^;]*\b19\d\d\b)/i.test(String(line));
      if (isOver) cookies.delete(name);
      else cookies.set(name, value);
    },
    configurable: true,
  });
}
