export function PptPromptView() {
  return null;
}

export function PptExportView() {
  return null;
}

export function PptBatchView() {
  return null;
}

export function StyleGuideView() {
  return null;
}

export function DesignSpecView() {
  return null;
}

export function TaskPromptView() {
  return null;
}
