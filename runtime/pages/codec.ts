/**
 * JSON, plus what structured clone keeps and JSON loses. Both ends of a message use it.
 * The function travels to the pages as text, so it stands alone.
 */
export function createCodec() {
  type Marked = { $: string; value?: unknown };
  const typeOf = (value: unknown) => Object.prototype.toString.call(value).slice(8, -1);
  const toBase64 = (bytes: Uint8Array) => {
    if (typeof Buffer === 'function' && 'poolSize' in Buffer) return Buffer.from(bytes).toString('base64');
    return (bytes as unknown as { toBase64: () => string }).toBase64();
  };
  const fromBase64 = (text: string): Uint8Array => {
    if (typeof Buffer === 'function' && 'poolSize' in Buffer) return new Uint8Array(Buffer.from(text, 'base64'));
    return (Uint8Array as unknown as { fromBase64: (text: string) => Uint8Array }).fromBase64(text);
  };

  function packObject(value: object): unknown {
    if (Array.isArray(value)) return value.map(pack);
    const type = typeOf(value);
    if (type === 'Date') return { $: type, value: Number(value) };
    if (type === 'Map') return { $: type, value: [...(value as Map<unknown, unknown>)].map(pack) };
    if (type === 'Set') return { $: type, value: [...(value as Set<unknown>)].map(pack) };
    if (type === 'RegExp') return { $: type, value: [(value as RegExp).source, (value as RegExp).flags] };
    if (type === 'Error') {
      const { name, message, stack } = value as Error;
      return { $: type, value: { name, message, stack } };
    }
    if (type === 'ArrayBuffer') return { $: type, value: toBase64(new Uint8Array(value as ArrayBuffer)) };
    if (ArrayBuffer.isView(value)) {
      const bytes = new Uint8Array(value.buffer, value.byteOffset, value.byteLength);
      return { $: 'View', value: [type, toBase64(bytes)] };
    }
    if (type === 'Promise' || type === 'WeakMap' || type === 'WeakSet')
      throw new Error('An object could not be cloned.');
    const entries = Object.entries(value).map(([name, item]) => [name, pack(item)]);
    return '$' in value ? { $: 'Object', value: entries } : Object.fromEntries(entries);
  }

  function pack(value: unknown): unknown {
    switch (typeof value) {
      case 'object':
        return value && packObject(value);
      case 'undefined':
        return { $: 'Undefined' };
      case 'number':
        return Number.isFinite(value) ? value : { $: 'Number', value: String(value) };
      case 'bigint':
        return { $: 'BigInt', value: String(value) };
      case 'function':
      case 'symbol':
        throw new Error('An object could not be cloned.');
      case 'string':
      case 'boolean':
        return value;
    }
  }

  function unpackMarked({ $: type, value }: Marked): unknown {
    if (type === 'Undefined') return undefined;
    if (type === 'Date') return new Date(value as number);
    if (type === 'Map') return new Map((value as unknown[]).map(unpack) as [unknown, unknown][]);
    if (type === 'Set') return new Set((value as unknown[]).map(unpack));
    if (type === 'RegExp') return new RegExp(...(value as [string, string]));
    if (type === 'Error') {
      const { name, message, stack } = value as Error;
      const kinds: Record<string, ErrorConstructor> = { TypeError, RangeError, SyntaxError, ReferenceError };
      return Object.assign(new (kinds[name] ?? Error)(message), { stack });
    }
    if (type === 'ArrayBuffer') return fromBase64(value as string).buffer;
    if (type === 'Number') return Number(value);
    if (type === 'BigInt') return BigInt(value as string);
    if (type === 'Object')
      return Object.fromEntries((value as [string, unknown][]).map(([name, item]) => [name, unpack(item)]));
    const [view, text] = value as [string, string];
    const bytes = fromBase64(text);
    if (view === 'Uint8Array') return bytes;
    const View = (globalThis as unknown as Record<string, new (buffer: ArrayBufferLike) => unknown>)[view]!;
    return new View(bytes.buffer);
  }

  function unpack(value: unknown): unknown {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) return value.map(unpack);
    if ('$' in value) return unpackMarked(value as Marked);
    const record = value as Record<string, unknown>;
    for (const name in record) record[name] = unpack(record[name]);
    return record;
  }

  return {
    encode: (value: unknown) => JSON.stringify(pack(value)),
    decode: (text: string) => unpack(JSON.parse(text)),
  };
}
export type Codec = ReturnType<typeof createCodec>;
