import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import ExternalLinkDialog from './ExternalLinkDialog.tsx';

const longest = `https://accounts.google.com.${'sign-in.'.repeat(27)}evil.example/`;

test.each([
  ['https://evil.example/\u202Emoc.elgoog//:sptth', 'https://evil.example/%E2%80%AEmoc.elgoog//:sptth'],
  ['https://аррӏе.com', 'https://xn--80ak6aa92e.com/'],
  [`https://google.com${'%20'.repeat(400)}@evil.example`, 'https://evil.example/'],
  [longest, longest],
  ['mailto:robin@harbour.example', 'mailto:robin@harbour.example'],
])('the user sees where %s leads', async (url, seen) => {
  openPage(new ScriptedShell().globals());
  render(<ExternalLinkDialog isOpen request={{ url }} close={() => {}} />);
  const address = await screen.findByText(seen);
  expect(address.scrollHeight).toBeLessThanOrEqual(address.clientHeight);
  expect(address.scrollWidth).toBeLessThanOrEqual(address.clientWidth);
});
