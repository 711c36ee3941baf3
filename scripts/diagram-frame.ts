import { createReadStream, cpSync, mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { DIAGRAM_FRAME_PATH } from '../contract/frames/diagram-frame.ts';
import { answerWithDiagrams } from '../pages/content/diagrams/answer-with-diagrams.ts';

const LIBRARY = fileURLToPath(new URL('../node_modules/mermaid/dist/mermaid.min.js', import.meta.url));
/** Texts of diagrams can name addresses in a dozen ways: the frame asks nobody for anything but its two scripts. */
const POLICY = "default-src 'none'; script-src 'self'; style-src 'unsafe-inline'; img-src data:";
const FILES: Readonly<Record<string, string>> = {
  'index.html':
    `<!doctype html><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}">` +
    '<body><script src="mermaid.js"></script><script src="frame.js"></script>',
  'frame.js': `(${String(answerWithDiagrams)})()`,
};

/** Puts the page that draws diagrams beside the others. */
export function diagramFrame(): Plugin {
  return {
    name: 'diagram-frame',
    configureServer({ middlewares }) {
      middlewares.use(DIAGRAM_FRAME_PATH, ({ url = '' }, response) => {
        const name = url.split('?')[0]?.slice(1) || 'index.html';
        response.setHeader('content-type', name.endsWith('.js') ? 'text/javascript' : 'text/html');
        if (name === 'mermaid.js') createReadStream(LIBRARY).pipe(response);
        else response.writeHead(name in FILES ? 200 : 404).end(FILES[name]);
      });
    },
    writeBundle({ dir }) {
      if (!dir) return;
      const folder = dir + DIAGRAM_FRAME_PATH;
      mkdirSync(folder, { recursive: true });
      for (const [name, text] of Object.entries(FILES)) writeFileSync(folder + name, text);
      cpSync(LIBRARY, `${folder}mermaid.js`);
    },
  };
}
