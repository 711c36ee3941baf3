import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { markdownLibrary } from '../markdown/load-markdown.ts';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import { drawDiagram } from './draw-diagram.ts';
import { zoom } from './diagram-place.ts';
import './MermaidBlock.tsx';

const FENCE = '```mermaid\nflowchart LR\n  A[Harbour] --> B[Museum]\n```';
const picture = () => screen.findByRole('img', { name: 'Diagram' });

let saved: { name: string; blob: Blob }[] = [];

// The library is large: on a busy machine it is no test's turn to wait for it.
beforeAll(() => Promise.all([markdownLibrary.load(), drawDiagram({ code: 'flowchart LR\n  A', isDark: false })]));
beforeEach(() => {
  saved = [];
  const blobs = new Map<string, Blob>();
  vi.spyOn(URL, 'createObjectURL').mockImplementation((blob) => {
    blobs.set(`blob:${blobs.size}`, blob as Blob);
    return `blob:${blobs.size - 1}`;
  });
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function click(this: HTMLAnchorElement) {
    saved.push({ name: this.download, blob: blobs.get(this.href) ?? new Blob() });
  });
});

test('a fence shows its source while it grows, and the diagram when it is complete', async () => {
  const message = render(<MessageMarkdown isStreaming>{FENCE.slice(0, -12)}</MessageMarkdown>);
  await waitFor(() => expect(message.container.querySelector('.mermaid-block-wrapper')).not.toBeNull());
  expect(screen.getByRole('code').textContent).toContain('Harbour');
  message.rerender(<MessageMarkdown isStreaming>{`${FENCE}\n\nMore`}</MessageMarkdown>);
  const image = (await picture()) as HTMLImageElement;
  await waitFor(() => expect(image.naturalWidth).toBeGreaterThan(100));
  expect(screen.queryByRole('code')).toBeNull();
});

test('what stands below a diagram keeps its place from its first line to the picture', async () => {
  const fence = FENCE.replace('\n```', `${'\n  B --> C'.repeat(40)}\n\`\`\``);
  const message = render(<MessageMarkdown isStreaming>{fence.slice(0, 30)}</MessageMarkdown>);
  const block = () => message.container.querySelector('.mermaid-block-wrapper, .diagram-to-come')!;
  await waitFor(() => expect(block()).not.toBeNull());
  const height = block().clientHeight;
  message.rerender(<MessageMarkdown isStreaming>{fence.slice(0, -20)}</MessageMarkdown>);
  await waitFor(() => expect(block().textContent).toContain('B --> C'));
  expect(block().clientHeight).toBe(height);
  message.rerender(<MessageMarkdown>{fence}</MessageMarkdown>);
  await picture();
  expect(block().clientHeight).toBe(height);
});

test.each([true, false])('words on a ground that the diagram has chosen can be read (dark: %s)', async (isDark) => {
  const code = `flowchart LR\n  A[Pale] --> B[Deep]\n  style A fill:#fffbe6\n  style B fill:#001529`;
  const { svg } = await drawDiagram({ code, isDark });
  const place = document.createElement('div');
  place.innerHTML = svg;
  document.body.append(place);
  const colourOf = (words: string) => {
    const label = [...place.querySelectorAll('p')].find(({ textContent }) => textContent === words)!;
    return Number(/\d+/.exec(getComputedStyle(label).color)?.[0]);
  };
  expect(colourOf('Pale')).toBeLessThan(100);
  expect(colourOf('Deep')).toBeGreaterThan(200);
  place.remove();
});

test('a text that is no diagram shows as source', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  render(<MessageMarkdown>{'```mermaid\nflowchart LR\n  A --> --> ((\n```'}</MessageMarkdown>);
  const graph = await screen.findByRole('radio', { name: 'Diagram' });
  expect((await screen.findByRole('code')).textContent).toContain('flowchart');
  await userEvent.click(within(graph.closest('label')!).getByText('Diagram'));
  await screen.findByText('Failed to render mermaid diagram');
});

test('a saved picture has the size of the drawing', async () => {
  render(<MessageMarkdown>{FENCE}</MessageMarkdown>);
  const { naturalWidth, naturalHeight } = (await picture()) as HTMLImageElement;
  for (const name of ['Download PNG', 'Download SVG']) {
    await userEvent.click(screen.getByRole('button', { name: 'Download' }));
    await userEvent.click(await screen.findByText(name));
  }
  await waitFor(() => expect(saved).toHaveLength(2));
  const png = await createImageBitmap(saved.find(({ name }) => name === 'mermaid-diagram.png')!.blob);
  expect(Math.abs(png.width / devicePixelRatio - naturalWidth)).toBeLessThan(2);
  expect(Math.abs(png.height / devicePixelRatio - naturalHeight)).toBeLessThan(2);
});

test('a diagram is moved and zoomed by keys, wheel and buttons', async () => {
  render(<MessageMarkdown>{FENCE}</MessageMarkdown>);
  const image = await picture();
  const area = screen.getByRole('figure');
  fireEvent.keyDown(area, { key: 'ArrowLeft' });
  expect(image.style.transform).toBe('translate(40px, 0px) scale(1)');
  fireEvent.keyDown(area, { key: 'ArrowRight' });
  fireEvent.wheel(area, { deltaY: 100 });
  expect(image.style.transform).toBe('translate(0px, 0px) scale(1)');
  const zoomIn = screen.getByRole('button', { name: 'Zoom in' });
  for (let count = 0; count < 12; count += 1) fireEvent.click(zoomIn);
  expect(image.style.transform).toBe('translate(0px, 0px) scale(3)');
  fireEvent.wheel(area, { deltaY: 100, ctrlKey: true });
  expect(image.style.transform).toContain('scale(0.4)');
});

test('what lies under the pointer stays there', () => {
  const [before, point] = [
    { scale: 1, x: 30, y: -10 },
    { x: 80, y: 40 },
  ];
  const after = zoom(before, 2, point);
  expect((point.x - after.x) / after.scale).toBe((point.x - before.x) / before.scale);
  expect((point.y - after.y) / after.scale).toBe((point.y - before.y) / before.scale);
});

test('a diagram that asks for a layout we lack gets the usual one', async () => {
  render(<MessageMarkdown>{'```mermaid\nflowchart-elk LR\n  A[Harbour] --> B[Museum]\n```'}</MessageMarkdown>);
  await picture();
});
