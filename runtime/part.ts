import type { EventEmitter } from 'node:events';

/** What a stand-in for one of Electron's classes has to keep to: any of its members, each with its signature. */
export type Part<Theirs> = Partial<Omit<Theirs, keyof EventEmitter>>;
