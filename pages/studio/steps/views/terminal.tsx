export function TerminalToolView() {
  return null;
}

export function AptInstallView() {
  return null;
}

export function AptRemoveView() {
  return null;
}

export function ProcessStartView() {
  return null;
}

export function SqlExecuteView() {
  return null;
}

export function ProcessNameView() {
  return null;
}
