import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';
import { DIAGRAM_FRAME_PATH } from '../contract/frames/diagram-frame.ts';

const fromProject = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url));
/** Texts of diagrams can name addresses in a dozen ways: the frame asks nobody for anything but its script. */
const POLICY = "default-src 'none'; script-src 'self'; style-src 'unsafe-inline'; img-src data:";
const PAGE =
  `<!doctype html><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}">` +
  '<body><script src="frame.js"></script>';

/** One layout of the library has a licence with duties of its own. It stays out: its diagrams get the usual layout. */
const usualLayout: Plugin = {
  name: 'usual-layout',
  enforce: 'pre',
  resolveId(address) {
    if (!/\/elk-\w+\.mjs$/.test(address)) return undefined;
    const [usual] = globSync(fromProject('node_modules/mermaid/dist/chunks/mermaid.core/dagre-*.mjs'));
    if (!usual) throw new Error('The diagram library has no usual layout any more');
    return usual;
  },
};

const ENTRY = fromProject('pages/content/diagrams/answer-with-diagrams.ts');
const LABELS = fromProject('pages/content/diagrams/readable-labels.ts');

/** The library takes seconds to bundle, and changes rarely: the script is kept until what it is made from changes. */
async function frameScript(): Promise<string> {
  const madeFrom = [ENTRY, LABELS, fileURLToPath(import.meta.url), fromProject('node_modules/mermaid/package.json')];
  const hash = createHash('sha256');
  for (const path of madeFrom) hash.update(readFileSync(path));
  const kept = fromProject(`.cache/diagrams/${hash.digest('hex')}.js`);
  if (existsSync(kept)) return readFileSync(kept, 'utf8');
  const script = await buildScript();
  mkdirSync(fromProject('.cache/diagrams'), { recursive: true });
  // A build that is broken off, or runs beside another one, must not leave half a script.
  const unfinished = `${kept}.${process.pid}`;
  writeFileSync(unfinished, script);
  renameSync(unfinished, kept);
  return script;
}

/** One plain script: in a frame without an origin, modules can't be loaded. */
async function buildScript(): Promise<string> {
  const [{ output }] = (await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    define: { 'process.env.NODE_ENV': '"production"' },
    plugins: [usualLayout],
    build: {
      write: false,
      target: 'chrome140',
      rolldownOptions: { checks: { bundlerTimings: false } },
      lib: {
        entry: ENTRY,
        formats: ['iife'],
        name: 'diagrams',
      },
    },
  })) as [Rolldown.RolldownOutput];
  return output[0].code;
}

/** Puts the page that draws diagrams beside the others. */
export function diagramFrame(): Plugin {
  return {
    name: 'diagram-frame',
    configureServer({ middlewares }) {
      middlewares.use(DIAGRAM_FRAME_PATH, ({ url = '' }, response, next) => {
        const isScript = url.startsWith('/frame.js');
        response.setHeader('content-type', isScript ? 'text/javascript' : 'text/html');
        if (isScript) frameScript().then((text) => response.end(text), next);
        else response.end(PAGE);
      });
    },
    async writeBundle({ dir }) {
      if (!dir) return;
      const folder = dir + DIAGRAM_FRAME_PATH;
      mkdirSync(folder, { recursive: true });
      writeFileSync(`${folder}index.html`, PAGE);
      writeFileSync(`${folder}frame.js`, await frameScript());
    },
  };
}
