import { expect, test } from 'vitest';
import { kindOfFiles } from './deliverable.ts';

test.each([
  ['https://a.example/tide.mp4?key=1.2', 'video'],
  ['out/what?.png', 'image'],
])('what a file is, its name says, also in a signed address: %s', (path, kind) => {
  expect(kindOfFiles([path])).toBe(kind);
});
