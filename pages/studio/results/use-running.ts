import { useState } from 'react';

/** Things that run one at a time under each name, such as downloads. The caller of `run` shows failures. */
export function useRunning() {
  const [running, setRunning] = useState<ReadonlySet<string>>(new Set());
  return {
    isRunning: (name: string) => running.has(name),
    run: async (name: string, action: () => Promise<void>) => {
      if (running.has(name)) return;
      setRunning((before) => new Set(before).add(name));
      try {
        await action();
      } finally {
        setRunning((before) => new Set([...before].filter((other) => other !== name)));
      }
    },
  };
}
