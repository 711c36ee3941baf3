import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { FileViewer } from './FileViewer.tsx';

// There is no shell here: pages are framed as in the developers' build.
Object.assign(globalThis, {
  desktopPlatform: { platform: 'linux', buildEnv: 'test', isDev: true },
  desktopAPI: { getSystemLocale: async () => 'en-GB' },
});

const PAGE =
  '<!doctype html><title>Tides</title><body style="font:48px sans-serif;padding:64px"><h1>High tide</h1>12:31';
const TEXTS = [
  ['guide.md', '# Tides\n\n| Time | Height |\n|---|---|\n| 06:12 | 0.4 m |\n\n- [x] Buy **tickets**'],
  ['tides.py', 'def high(height: float) -> bool:\n    return height > 3  # metres\n'],
  ['tides.html', PAGE],
  ['empty.txt', ''],
] as const;
const FILES = ['ferries.xlsx', 'tides.json', 'ferry.svg', 'evening.webm', 'missing.txt'];

/** A file of each kind, and what stands in place of those that cannot be shown. */
export default function FileViewerDemo() {
  const files = [
    ...FILES.map((file_name) => ({ file_name, file_url: `/samples/${file_name}` })),
    ...TEXTS.map(([file_name, file_text]) => ({ file_name, file_url: '', file_text })),
    { file_name: 'talk.pptx', file_path: '/home/robin/talk.pptx', file_url: '' },
    { file_name: 'photos.zip', file_url: '/samples/photos.zip' },
  ];
  return (
    <DemoStates>
      {files.map((file) => (
        <DemoState key={file.file_name} name={file.file_name}>
          <div style={{ width: 432, height: 400 }}>
            <FileViewer file={file} />
          </div>
        </DemoState>
      ))}
    </DemoStates>
  );
}
