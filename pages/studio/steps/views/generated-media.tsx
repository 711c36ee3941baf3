export function GeneratedImagesView() {
  return null;
}

export function SynthesizedImagesView() {
  return null;
}

export function ImageGenerateView() {
  return null;
}

export function ImageEditView() {
  return null;
}

export function ImageProcessView() {
  return null;
}

export function VideoBatchView() {
  return null;
}
