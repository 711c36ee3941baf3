export interface PageChannel<Message> {
  readonly tell: (message: Message) => void;
  /** Answers how to stop listening. */
  readonly hear: (listener: (message: Message) => void) => () => void;
}

/** What the pages of this application tell each other. A page doesn't hear itself. */
export function pageChannel<Message>(name: string): PageChannel<Message> {
  let opened: BroadcastChannel | undefined;
  const open = () => (opened ??= new BroadcastChannel(name));
  return {
    tell: (message) => open().postMessage(message),
    hear: (listener) => {
      const pass = ({ data }: MessageEvent<Message>) => listener(data);
      open().addEventListener('message', pass);
      return () => open().removeEventListener('message', pass);
    },
  };
}
