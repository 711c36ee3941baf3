import { useEffect, useEffectEvent, useState } from 'react';
import { fetchFile } from './fetch-file.ts';

interface FileBlobOptions {
  readonly fileUrl?: string;
  readonly enabled?: boolean;
  /** In bytes; a larger file ends in `FileTooLarge`. */
  readonly most?: number;
  readonly onSuccess?: (blobUrl: string) => void;
  readonly onError?: (error: Error) => void;
}
interface LoadedFile {
  readonly blobUrl?: string;
  readonly loading: boolean;
  readonly error?: Error;
}

const IDLE: LoadedFile = { loading: false };

/** Loads a file into an address that a frame can show. The last one stays until the next is there. */
export function useFileBlobUrl({ fileUrl, enabled = true, most, onSuccess, onError }: FileBlobOptions) {
  const [file, setFile] = useState(IDLE);
  const [attempt, setAttempt] = useState(0);

  const succeed = useEffectEvent((blobUrl: string) => {
    setFile({ blobUrl, loading: false });
    onSuccess?.(blobUrl);
  });
  const fail = useEffectEvent((reason: unknown) => {
    const error = reason instanceof Error ? reason : new Error('Unknown error occurred');
    console.error('Failed to load file:', error);
    setFile({ loading: false, error });
    onError?.(error);
  });

  useEffect(() => {
    setFile(({ blobUrl }) => (fileUrl && enabled ? { blobUrl, loading: true } : IDLE));
    if (!fileUrl || !enabled) return;
    const leaving = new AbortController();
    let blobUrl = '';
    void fetchFile(fileUrl, { signal: leaving.signal, most }).then(
      (content) => {
        if (leaving.signal.aborted) return;
        blobUrl = URL.createObjectURL(content);
        succeed(blobUrl);
      },
      (reason: unknown) => {
        if (!leaving.signal.aborted) fail(reason);
      },
    );
    return () => {
      leaving.abort();
      URL.revokeObjectURL(blobUrl);
    };
  }, [fileUrl, enabled, most, attempt]);

  return { ...file, refetch: () => setAttempt((before) => before + 1) };
}
