import { useEffect, useState } from 'react';
import type { LogFileInfo } from '#contract/bridge/log-viewer.ts';

export default function LogViewerPage() {
  const [files, setFiles] = useState<readonly LogFileInfo[]>([]);
  useEffect(() => void logViewerAPI.getFiles().then(setFiles), []);
  return (
    <main>
      <h1>Logs</h1>
      <ul>
        {files.map((file) => (
          <li key={file.path}>{file.name}</li>
        ))}
      </ul>
    </main>
  );
}
