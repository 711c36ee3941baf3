import { BrowserOverlay } from '#pages/studio/browser/BrowserOverlay.tsx';
import { useTransparentPage } from '../mini-chat/use-transparent-page.ts';

/** Lies over the page that the agent works on. */
export default function BrowserOverlayPage() {
  useTransparentPage();
  return <BrowserOverlay />;
}
