import { createHash, randomBytes } from 'node:crypto';
import { get, type Operations } from '../server/operation.ts';

const SYSTEMS = [
  { suffix: '', extension: 'exe' },
  { suffix: '-mac', extension: 'zip' },
  { suffix: '-linux', extension: 'AppImage' },
  { suffix: '-linux-arm64', extension: 'AppImage' },
] as const;
const CHANNELS = { test: 'test', staging: 'staging', prod: 'latest' } as const;

/** The update feed: a folder for each environment with a release file for each system, and the installer it names. */
export class UpdateFeed {
  /** The newest version. The application's own until a test publishes another. */
  version = '3.0.6';
  readonly #installer = new Uint8Array(randomBytes(200_000));

  get operations(): Operations {
    const files = Object.entries(CHANNELS).flatMap(([environment, channel]) => {
      const folder = `/public/orbisk-agent-${environment}/release`;
      return [
        ...SYSTEMS.map(({ suffix, extension }) => [
          `${folder}/${channel}${suffix}.yml`,
          get(() => new Response(this.#describe(extension)), 'open'),
        ]),
        [`${folder}/*`, get(() => new Response(this.#installer), 'open')],
      ];
    });
    return Object.fromEntries(files) as Operations;
  }

  #describe(extension: string): string {
    const digest = createHash('sha512').update(this.#installer).digest('base64');
    const name = `orbisk-agent-${this.version}.${extension}`;
    return [
      `version: ${this.version}`,
      'files:',
      `  - url: ${name}`,
      `    sha512: ${digest}`,
      `    size: ${this.#installer.length}`,
      `path: ${name}`,
      `sha512: ${digest}`,
      `releaseDate: '2026-12-30T00:00:00.000Z'`,
      '',
    ].join('\n');
  }
}
