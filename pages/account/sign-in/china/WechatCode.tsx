import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { WechatPageMessage } from '#contract/frames/wechat-page.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { vendorPageUrl } from '#pages/core/vendor-page-url.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './ChinaLogin.module.css';

const SCRIPT_PATH = '/connect/zh_CN/htmledition/js/wxLogin.js';

function codePage(): string {
  const { wechatAppId: appId, wechatScriptOrigin, wechatScanOrigin } = serviceSettings();
  const script = wechatScriptOrigin + SCRIPT_PATH;
  return vendorPageUrl('wechat', { script, appId, scanPage: `${wechatScanOrigin}/wxscan` });
}

/** WeChat's QR code. WeChat's script draws it, in a frame from which only the scanned code comes back. */
export function WechatCode({ onScan }: { readonly onScan: (code: string) => void }) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [hasFailed, setHasFailed] = useState(false);

  const hear = useEffectEvent(({ source, data }: MessageEvent<WechatPageMessage | undefined>) => {
    if (!source || source !== frame.current?.contentWindow) return;
    if (data?.type === 'wechat:scanned') onScan(data.code);
    if (data?.type === 'wechat:failed') setHasFailed(true);
  });
  useEffect(() => {
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);

  if (hasFailed) {
    return (
      <div className={styles.code} role="alert">
        <p>二维码加载失败</p>
        <Button variant="gray" onClick={() => setHasFailed(false)}>
          重试
        </Button>
      </div>
    );
  }
  return (
    <iframe
      ref={frame}
      className={styles.code}
      title="微信扫码登录"
      sandbox="allow-scripts allow-same-origin"
      src={codePage()}
    />
  );
}
