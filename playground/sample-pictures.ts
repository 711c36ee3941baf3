import { createReadStream } from 'node:fs';
import { basename } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { contentTypeOf } from '../service/storage/content-type.ts';

const FOLDER = '../service/agent/samples/media/';

/** The pictures of the scripted agent's samples lie where the development service has them, too. */
export const samplePictures: Plugin = {
  name: 'samples',
  configureServer({ middlewares }) {
    middlewares.use('/samples', ({ url = '' }, response) => {
      const name = basename(new URL(url, 'http://localhost').pathname);
      response.setHeader('content-type', contentTypeOf(name));
      createReadStream(fileURLToPath(new URL(FOLDER + name, import.meta.url)))
        .on('error', () => response.writeHead(404).end())
        .pipe(response);
    });
  },
};
