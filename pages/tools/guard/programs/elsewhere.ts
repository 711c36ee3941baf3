import { readOption, readOptions } from './arguments.ts';

const CONTAINER_TEXTS = readOptions(
  '-w -e -p -u -h -l -m -a -c --workdir --env --publish --user --name --network --entrypoint --platform --hostname --label --add-host --restart --memory --cpus --shm-size --dns --pull --ulimit --tmpfs --cap-add --cap-drop --gpus --expose --ip --link --log-driver --security-opt --index',
);
const CONTAINER_FILES = readOptions('-v --volume --mount --env-file --cidfile --device');
const CONTAINER_OPTIONS = new Map([...CONTAINER_TEXTS, ...CONTAINER_FILES]);

/** Of `-v a:/b` and `type=bind,source=a,target=/b` the side of this machine. */
const ownSide = (value: string) => /(?:^|,)(?:source|src)=([^,]*)/.exec(value)?.[1] ?? value.replace(/(?<=.):.*/s, '');

function readContainerArguments(args: readonly string[]): readonly string[] {
  const start = args.findIndex((word) => /^(?:run|exec|create)$/.test(word)) + 1;
  if (start === 0) return args.map((word) => (/^[\w.-]+:\//.test(word) ? '' : word));
  const own = args.slice(0, start);
  for (let at = start; /^-./.test(args[at] ?? ''); at++) {
    const { option, value, following } = readOption(args[at] ?? '', CONTAINER_OPTIONS);
    const given = value ?? (following > 0 ? args[at + 1] : undefined);
    if (given !== undefined && !CONTAINER_TEXTS.has(option)) own.push(ownSide(given));
    at += following;
  }
  return own;
}

const SSH_OPTIONS = readOptions('-b -c -D -e -E -F -i -I -J -L -l -m -O -o -p -Q -R -S -W -w');

function readSshArguments(args: readonly string[]): readonly string[] {
  let at = 0;
  while (/^-./.test(args[at] ?? '')) at += 1 + readOption(args[at] ?? '', SSH_OPTIONS).following;
  return args.slice(0, at + 1);
}

/** The arguments that speak of this machine. What runs in a container or on a server has files of its own. */
export function ownArguments(program: string, args: readonly string[]): readonly string[] {
  switch (program) {
    case 'docker':
    case 'nerdctl':
    case 'podman':
      return readContainerArguments(args);
    case 'kubectl':
    case 'oc':
      return args.slice(0, args.includes('--') ? args.indexOf('--') : undefined);
    case 'ssh':
      return readSshArguments(args);
    default:
      return args;
  }
}
