import { render, screen, waitFor } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import { GalleryCardType } from '#contract/records/gallery-codes.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { remixProject } from './remix-project.ts';
import { ShowcaseCard } from './ShowcaseCard.tsx';

vi.mock('./remix-project.ts', () => ({ remixProject: vi.fn(() => new Promise(() => {})) }));

test('whoever clicks again while a project is being copied gets no second copy', async () => {
  openPage(new ScriptedShell().globals());
  render(
    <MemoryRouter>
      <ShowcaseCard item={{ title: 'Tides' }} index={0} galleryType={GalleryCardType.Remix} />
    </MemoryRouter>,
  );
  const copy = screen.getByRole('button', { name: 'Remix' });
  copy.click();
  await expect.poll(() => vi.mocked(remixProject).mock.calls).toHaveLength(1);
  await waitFor(() => expect(copy).toBeDisabled());
});
