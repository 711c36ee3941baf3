/** `ps` with these arguments lists every process; each column needs an option of its own on macOS. */
export const LIST_PROCESSES = [
  '-A',
  ...['pid=', 'ppid=', 'pgid=', 'sess=', 'stat='].flatMap((column) => ['-o', column]),
];

/**
 * The living processes that a shell started, itself included: its group, its session, and the children of all of them,
 * because a command may give its parts groups and sessions of their own. `known` are members found earlier, whose parent
 * may have ended since.
 */
export function findMembers(listing: string, shell: number, known: ReadonlySet<number>): Set<number> {
  const rows = listing
    .split('\n')
    .map((line) => line.trim().split(/\s+/))
    .filter(([, , , , state]) => state && !state.startsWith('Z'))
    .map((row) => row.slice(0, 4).map(Number));
  const members = new Set<number>();
  for (let size = -1; size !== members.size;) {
    size = members.size;
    for (const [pid = 0, parent = 0, group, session] of rows) {
      if (pid <= 1 || pid === process.pid) continue;
      if (pid === shell || group === shell || session === shell || known.has(pid) || members.has(parent))
        members.add(pid);
    }
  }
  return members;
}
