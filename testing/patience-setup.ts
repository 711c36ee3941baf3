import { vi } from 'vitest';
import { PATIENCE } from './patience.ts';

// These two know no setting for it, and their own second is short on a busy machine.

type Options = Parameters<typeof vi.waitFor>[1];
const patiently = (options: Options) => (typeof options === 'number' ? options : { timeout: PATIENCE, ...options });

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options) => waitFor(callback, patiently(options));
vi.waitUntil = (callback, options) => waitUntil(callback, patiently(options));
