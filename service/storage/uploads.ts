import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operations, post, Refusal } from '../server/operation.ts';
import { BUCKET } from './access-keys.ts';
import { ACCOUNT } from '../store/account-store.ts';

const LIFETIME = 3_600_000;

/** Uploads of pages: temporary keys, and the confirmation that gives the file its identity. */
export function uploadOperations({ keys, objects, storageOrigin }: Cloud): Operations {
  return {
    '/v1/api/files/request_policy': get(() => {
      const key = keys.issue(LIFETIME);
      return {
        serverTime: new Date().toISOString(),
        expiration: new Date(key.expires).toISOString(),
        endpoint: storageOrigin(),
        accessKeyId: key.id,
        accessKeySecret: key.secret,
        securityToken: key.token,
        bucketName: BUCKET,
        dir: `user/${ACCOUNT.realUserID}`,
      };
    }),
    '/v1/api/files/policy_callback': post(
      { fileName: z.string().min(1), dir: z.string().min(1), size: z.string(), fileMd5: z.string().length(32) },
      (body) => {
        const name = `${body.dir}/${body.fileName}`;
        const object = objects.get(name);
        if (String(object?.content.length) !== body.size)
          throw new Refusal(`${name} is not stored with ${body.size} bytes`);
        return { fileID: body.fileMd5, ossPath: `${storageOrigin()}/${name}` };
      },
    ),
  };
}
