import type { ReactNode } from 'react';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { localPath } from './local-path.ts';
import { useOpenPath } from './use-open-path.ts';
import styles from './FilePathLink.module.css';

/** A path that the agent names; a click shows the file. */
export function FilePathLink({ children }: { readonly children?: ReactNode }) {
  const { folder } = useChatSurroundings();
  const openPath = useOpenPath();
  if (typeof children !== 'string') return children;
  const path = localPath(children, folder);
  if (!path) return children;
  return (
    <button
      type="button"
      dir="ltr"
      className={styles.path}
      onClick={(event) => {
        event.stopPropagation();
        openPath(path);
      }}
    >
      {children}
    </button>
  );
}
