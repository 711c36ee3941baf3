import { render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { fileBridge } from '#contract/bridge/file.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { markdownLibrary } from '#pages/content/markdown/load-markdown.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { MarkdownPreview } from './MarkdownPreview.tsx';
import { localFile, storedFile } from './workspace-file.ts';

const TEXT = `---\ntitle: Beds\nauthor: Ada\n---\n- [Care](#whats-to-do)\n- [Soil](../soil.md#ph)\n\n![Bed](beds/north.png)\n\n${'Wait.\n\n'.repeat(99)}## What’s to *do*?`;

beforeAll(() => markdownLibrary.load());

test('a Markdown file leads on from its own folder, and its table of contents to its headings', async () => {
  const named: unknown[] = [];
  const shell = new ScriptedShell()
    .answer(fileBridge, {
      read: (_caller, { file_path }) => {
        named.push(file_path);
        return { success: false, error: '', content: '', duration: 0 };
      },
    })
    .answer(systemBridge, {
      openFileInFolder: (_caller, path) => {
        named.push(path);
        return { success: true };
      },
    });
  openPage(shell.globals());
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { unmount } = render(
    <ChatIdProvider chatId={7} folder="/garden">
      <MarkdownPreview file={localFile(7, '/garden', 'docs/guide.md')} text={TEXT} />
    </ChatIdProvider>,
  );
  await expect.poll(() => named).toEqual(['/garden/docs/beds/north.png']);
  expect(document.querySelector('pre')?.innerText).toMatch(/title: Beds\nauthor: Ada/);
  screen.getByText('Soil').click();
  await expect.poll(() => named.at(-1)).toBe('/garden/docs/../soil.md');
  screen.getByText('Care').click();
  await expect.element(screen.getByRole('heading')).toBeInViewport();
  unmount();

  render(
    <ChatIdProvider chatId={7} livesWithService>
      <MarkdownPreview file={storedFile(7, 'docs/guide.md')} text="![Bed](../beds/north.png)" />
    </ChatIdProvider>,
  );
  await expect.poll(() => screen.getByRole('img').getAttribute('src')).toMatch(/\/chat\/7\/beds\/north\.png/);
});

test('links in a Markdown file lead to its anchors, and to each of the headings that share a name', async () => {
  const wait = 'Wait.\n\n'.repeat(99);
  const names = ['usage', 'usage-1', 'old-name', 'linked', 'Fields', 'top'];
  const contents = names.map((name) => `[to ${name}](#${name})`).join(' ');
  const text = `${contents}\n\n${wait}## Usage\n\n${wait}## Usage\n\n${wait}<a name="old-name"></a>Renamed\n\n${wait}<a name="linked" href="#linked"></a>Linked\n\n${wait}<h3 id="Fields">All fields</h3>`;
  openPage(new ScriptedShell().globals());
  render(<MarkdownPreview file={localFile(7, '/garden', 'guide.md')} text={text} />);
  // A long text is drawn in several frames.
  await expect.poll(() => screen.queryAllByText(/^(?:Usage|Renamed|Linked|All fields)$/)).toHaveLength(5);
  const [first, second] = screen.getAllByText('Usage');
  const places = {
    usage: first,
    'usage-1': second,
    'old-name': screen.getByText('Renamed'),
    linked: screen.getByText('Linked'),
    Fields: screen.getByText('All fields'),
    top: screen.getByText('to usage'),
  };
  for (const [name, place] of Object.entries(places)) {
    screen.getByText(`to ${name}`).click();
    await expect.element(place as HTMLElement).toBeInViewport();
  }
});
