import { expect, test } from 'vitest';
import { readUserAgent } from './user-agent-info.ts';

const ENGINE = 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36';
test.each([
  ['a Linux desktop', `Mozilla/5.0 (X11; Linux x86_64) ${ENGINE}`, 'h5', 'chrome', false],
  ['Windows', `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${ENGINE}`, 'Windows', 'chrome', true],
  ['macOS', `Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) ${ENGINE}`, 'Mac', 'chrome', false],
  ['Edge on Windows', `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${ENGINE} Edg/140.0`, 'Windows', 'edge', true],
])('%s', (_, userAgent, osName, browserName, isWindowsUserAgent) => {
  expect(readUserAgent(userAgent)).toMatchObject({ osName, browserName, isWindowsUserAgent, isMobileUserAgent: false });
});
