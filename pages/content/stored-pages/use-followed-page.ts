import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { StoredPageMessage } from '#contract/frames/stored-page.ts';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { readText } from '../files/read-text.ts';
import { neighbourAddress } from './with-neighbours.ts';

interface Page {
  readonly text: string;
  readonly address: string;
}

/** The page that is shown in a frame: the one that it begins with, or where the user has gone from there by its links. */
export function useFollowedPage(frame: RefObject<HTMLIFrameElement | null>, text: string, address: string): Page {
  const [followed, setFollowed] = useState<Page & { readonly from: string }>();
  const shown = followed?.from === text ? followed : { text, address };
  const wanted = useRef<string>(undefined);

  const follow = useEffectEvent(async (path: string) => {
    const next = neighbourAddress(path, shown.address);
    if (!next || getFileType(new URL(next).pathname) !== FileType.HTML) return;
    wanted.current = next;
    const answer = await readText(next).catch((error: unknown) => {
      console.error('A linked page could not be read:', path, error);
    });
    if (wanted.current !== next) return;
    if (answer?.text) setFollowed({ from: text, text: answer.text, address: next });
    else toast.error(t(answer?.problem ?? 'file_load_failed'));
  });
  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<StoredPageMessage | undefined>) => {
      const isOurs = source !== null && source === frame.current?.contentWindow;
      if (isOurs && data?.type === 'stored-page:follow') void follow(String(data.path));
    };
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, [frame]);
  return shown;
}
