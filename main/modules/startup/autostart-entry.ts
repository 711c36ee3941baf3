/** An entry that makes a Linux desktop start a program at login. */
export function formatAutostartEntry(name: string, program: string): string {
  // Quoted as the desktop's own rules ask: first for the command line, then for the file.
  const quoted = `"${program.replace(/["`$\\]/g, '\\$&')}"`.replaceAll('\\', '\\\\').replaceAll('%', '%%');
  return ['[Desktop Entry]', 'Type=Application', `Name=${name}`, `Exec=${quoted}`, 'Terminal=false', ''].join('\n');
}

/** Desktops switch an entry off inside its file. */
export const isAutostartEntryActive = (entry: string) =>
  !/^(Hidden\s*=\s*true|X-GNOME-Autostart-enabled\s*=\s*false)\s*$/m.test(entry);
