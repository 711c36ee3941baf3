import { createHash } from 'node:crypto';
import net from 'node:net';

/** One process at a time holds a name. The lock is a socket without a file, so it is gone the moment its process is. */
export function holdName(name: string) {
  const hash = createHash('sha256').update(`${process.getuid?.()} ${name}`).digest('hex').slice(0, 32);
  const socket = net.createServer((client) => client.destroy()).on('error', () => {});
  socket.listen({ path: `\0electron-${hash}` });
  return socket.listening ? socket.unref() : undefined;
}
