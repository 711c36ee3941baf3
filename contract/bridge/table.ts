// A domain of the bridge is one table: channel names at run time, signatures at compile time.
type Call = (...args: never[]) => unknown;

/** One request of a page: the shell's handler answers once. */
export type Operation<F extends Call> = { readonly kind: 'operation'; readonly channel: string; readonly call?: F };
/** Something the shell tells a page. */
export type Event<P> = { readonly kind: 'event'; readonly channel: string; readonly payload?: P };

export const operation = <F extends Call>(channel: string): Operation<F> => ({ kind: 'operation', channel });
export const event = <P = void>(channel: string): Event<P> => ({ kind: 'event', channel });

/** What the page sees: operations answer later, a subscription returns its own undo. */
export type Api<Table> = {
  readonly [K in keyof Table]: Table[K] extends Operation<infer F>
    ? (...args: Parameters<F>) => Promise<ReturnType<F>>
    : Table[K] extends Event<infer P>
      ? (callback: (payload: P) => void) => () => void
      : never;
};

/** What the shell owes: one handler for each operation, which also hears who calls. */
export type Handlers<Table, Caller> = {
  [K in keyof Table as Table[K] extends Operation<Call> ? K : never]: Table[K] extends Operation<infer F>
    ? (caller: Caller, ...args: Parameters<F>) => ReturnType<F> | Promise<ReturnType<F>>
    : never;
};
