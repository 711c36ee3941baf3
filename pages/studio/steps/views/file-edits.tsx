export function StrReplaceEditorView() {
  return null;
}

export function MultiEditView() {
  return null;
}

export function StrReplaceDiffView() {
  return null;
}

export function MemoryInsertView() {
  return null;
}

export function MemoryRenameView() {
  return null;
}
