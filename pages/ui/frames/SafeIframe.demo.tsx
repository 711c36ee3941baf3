import { SafeIframe } from './SafeIframe.tsx';

export default function SafeIframeDemo() {
  return (
    <SafeIframe
      title="Preview"
      sandbox="allow-scripts"
      srcDoc="<p>Generated content, on its own</p>"
      style={{ width: 320, height: 80, border: '1px solid var(--border_default)' }}
    />
  );
}
