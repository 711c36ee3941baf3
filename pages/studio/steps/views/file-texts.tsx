export function FileReadView() {
  return null;
}

export function FileViewCommandView() {
  return null;
}

export function FileWriteView() {
  return null;
}

export function FileCreateView() {
  return null;
}

export function FileAppendView() {
  return null;
}

export function MultiFileReadView() {
  return null;
}

export function MultiFileWriteView() {
  return null;
}

export function GlobResultView() {
  return null;
}

export function GrepResultView() {
  return null;
}

export function WorkspaceListView() {
  return null;
}

export function ResultTextView() {
  return null;
}
