/**
 * A page that writes itself anew drops the guard's listeners, and its own would come before them. This runs among the
 * page's scripts, ahead of all, and stands alone as text. The viewport keeps its listeners, and passes events on at once.
 */
export function announceCopying(announcement: string) {
  const { apply } = Reflect;
  const { Event: Announcement } = window;
  type Method = (this: unknown, ...args: unknown[]) => unknown;
  const methodOf = (name: string) => Reflect.get(EventTarget.prototype, name) as Method;
  const [usual, dispatchEvent] = [methodOf('addEventListener'), methodOf('dispatchEvent')];
  const readViewport = Reflect.get(Object.getOwnPropertyDescriptor(window, 'visualViewport')!, 'get') as Method;
  EventTarget.prototype.addEventListener = new Proxy(usual, {
    apply(_usual, target: unknown, [type, ...others]: unknown[]) {
      const name = typeof type === 'object' ? `${type as unknown as string}` : type;
      if (name === 'copy' || name === 'cut')
        try {
          apply(dispatchEvent, apply(readViewport, target ?? window, []), [new Announcement(announcement)]);
        } catch {
          // Only windows have one, and only there could a listener come first.
        }
      return apply(usual, target, [name, ...others]);
    },
  });
}
