import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { z } from 'zod/mini';
import type { EntriPageMessage, EntriPageRequest } from '#contract/frames/entri-page.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { vendorPageUrl } from '#pages/core/vendor-page-url.ts';
import { DialogLayer } from '#pages/ui/dialogs/DialogLayer.tsx';
import { DotLoader } from '#pages/ui/loading/DotLoader.tsx';
import { useDialogPresence } from '#pages/ui/dialogs/use-dialog-presence.ts';
import styles from './EntriDialog.module.css';

export type RegistrarRequest = Omit<EntriPageRequest, 'script'>;

interface EntriDialogProps {
  readonly request: RegistrarRequest;
  /** With the domain that the user has set up at its registrar, or without one. */
  readonly onClose: (domain?: string) => void;
}

const entriMessage: z.ZodMiniType<EntriPageMessage> = z.discriminatedUnion('type', [
  z.object({ type: z.literal('entri:shown') }),
  z.object({ type: z.literal('entri:failed') }),
  z.object({ type: z.literal('entri:closed'), success: z.boolean(), domain: z.nullable(z.string()) }),
]);

/** Entri's own dialog, in which the user lets it into the account at the domain's registrar. */
export function EntriDialog({ request, onClose }: EntriDialogProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [isThere, setIsThere] = useState(false);
  useDialogPresence(true);

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (!source || source !== frame.current?.contentWindow) return;
    const message = entriMessage.safeParse(data).data;
    if (message?.type === 'entri:shown') setIsThere(true);
    if (message?.type === 'entri:failed') onClose();
    if (message?.type === 'entri:closed') onClose((message.success && message.domain) || undefined);
  });
  useEffect(() => {
    const listening = new AbortController();
    addEventListener('message', hear, { signal: listening.signal });
    return () => listening.abort();
  }, []);

  const script = `${serviceSettings().entriOrigin}/entri.js`;
  const fragment = encodeURIComponent(JSON.stringify({ ...request, script } satisfies EntriPageRequest));
  return (
    <DialogLayer isOpen layer="dialog" label="Entri" onEscape={() => onClose()}>
      {!isThere && <DotLoader />}
      {/* oxlint-disable-next-line react/iframe-missing-sandbox -- a host of its own keeps it apart from us */}
      <iframe
        ref={frame}
        title="Entri"
        src={`${vendorPageUrl('entri')}#${fragment}`}
        className={styles.page}
        style={{ visibility: isThere ? 'visible' : 'hidden' }}
      />
    </DialogLayer>
  );
}
