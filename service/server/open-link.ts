import { spawn } from 'node:child_process';

/** Links reach the application as on Linux and Windows: it is started once more, with the link as its last argument. */
export function linkOpener(command: string | undefined): (link: string) => void {
  if (!command) return () => {};
  const [program = '', ...args] = JSON.parse(command) as string[];
  return (link) => {
    const child = spawn(program, [...args, link], { stdio: 'ignore' });
    child.on('error', (error) => console.error(`[service] ${program} could not open the link: ${error.message}`));
  };
}
