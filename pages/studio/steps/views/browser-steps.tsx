export function BrowserUseView() {
  return null;
}

export function BrowserAgentView() {
  return null;
}

export function BrowserPageFrameView() {
  return null;
}

export function DomSnapshotView() {
  return null;
}

export function PageMarkdownView() {
  return null;
}

export function ScreenshotFileView() {
  return null;
}

export function ScreenshotGalleryView() {
  return null;
}
