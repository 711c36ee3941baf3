import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';

export function logOperations({ keys, storageOrigin }: Cloud): Operations {
  return {
    // The shell asks on its own, so without a signature. The address it gets takes one upload.
    'log/upload': post(
      { device_id: z.string().nullish() },
      () => {
        const id = randomUUID();
        const name = `logs/${id}.zip`;
        return { upload_id: id, upload_url: `${storageOrigin()}/${name}?signature=${keys.presign(name)}` };
      },
      'open',
    ),
  };
}
