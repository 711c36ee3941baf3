import { type Opening, openWorkerSocket } from './worker-socket.ts';

addEventListener('message', ({ data, ports: [page] }: MessageEvent<Opening>) => {
  if (page) openWorkerSocket(data, page);
});
