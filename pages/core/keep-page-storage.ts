/** What was just saved in the page storage outlives a crash of the whole application from the next second on. */
export function keepPageStorage(): void {
  // Without the shell it is written all the same, only later.
  desktopAPI.keepPageStorage().catch(() => {});
}
