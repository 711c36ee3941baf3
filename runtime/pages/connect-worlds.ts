/**
 * A page's own scripts and its preload script share the document but no objects. Both sides run this, and reach each
 * other by DOM events: those are synchronous, so calls can return values. Data is cloned on the way, and a function
 * travels as a number under the secret `key`.
 * The function travels to the pages as text, so it stands alone.
 */
export function connectWorlds(key: string, own: string, other: string) {
  type Call = (...args: unknown[]) => unknown;
  type Answer = { error?: unknown; failed?: boolean; promise?: number; value?: unknown };
  const functions = new Map<number | string, Call>();
  const promises = new Map<number, [(value: unknown) => void, (error: unknown) => void]>();
  const { CustomEvent } = window; // taken now, because the page may replace it
  const dispatch = document.dispatchEvent.bind(document);
  let lastId = 0;
  let answer: Answer = {};

  const isPlain = (value: unknown) => Object.prototype.toString.call(value) === '[object Object]';
  const convert = (value: unknown, change: (item: unknown) => unknown): unknown => {
    if (Array.isArray(value)) return value.map((item) => change(item));
    if (!isPlain(value)) return value;
    return Object.fromEntries(Object.entries(value as object).map(([name, item]) => [name, change(item)]));
  };
  const pack = (value: unknown): unknown => {
    if (typeof value !== 'function') return convert(value, pack);
    functions.set(++lastId, value as Call);
    return { [key]: lastId };
  };
  const unpack = (value: unknown): unknown => {
    const id = (value as Record<string, number> | null | undefined)?.[key];
    return id ? (...args: unknown[]) => call(id, ...args) : convert(value, unpack);
  };

  function call(id: number | string, ...args: unknown[]): unknown {
    dispatch(new CustomEvent(key + other, { detail: { id, args: pack(args) } }));
    const { failed, error, promise, value } = answer;
    if (failed) throw error;
    return promise ? new Promise((...settle) => promises.set(promise, settle)) : unpack(value);
  }

  function run({ id, args }: { id: number | string; args: unknown[] }): Answer {
    try {
      const value = functions.get(id)!(...(unpack(args) as unknown[]));
      if (typeof (value as Promise<unknown> | undefined)?.then !== 'function') return { value: pack(value) };
      const promise = ++lastId;
      (value as Promise<unknown>).then(
        (result) => call('settle', promise, 0, result),
        (error) => call('settle', promise, 1, error),
      );
      return { promise };
    } catch (error) {
      return { failed: true, error };
    }
  }

  functions.set('settle', (promise, outcome, value) => {
    promises.get(promise as number)?.[outcome as 0 | 1](value);
    promises.delete(promise as number);
  });
  functions.set('expose', (name, api) => {
    const freeze = (value: unknown): unknown => {
      if (isPlain(value)) Object.values(value as object).forEach(freeze);
      return Object.freeze(value);
    };
    Object.defineProperty(window, name as string, { value: freeze(api), enumerable: true });
  });
  document.addEventListener(key + own, (event) => {
    const { detail } = event as CustomEvent;
    if (detail.answer) answer = detail.answer;
    else dispatch(new CustomEvent(key + other, { detail: { answer: run(detail) } }));
  });
  return call;
}
export type CallPage = ReturnType<typeof connectWorlds>;
