import type { CompactPageStructure, PageAnswer } from '#contract/bridge/browser.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { answerCall } from './answer-call.ts';
import type { LivePage } from './browser-controller.ts';
import { listElements } from './element-list.ts';
import type { PageCall } from './page-call.ts';
import { STILL_LOADING } from './page-connection.ts';
import { saveFile } from './save-file.ts';

/** From this size on the structure goes to a file and not into the agent's context. */
const STRUCTURE_SIZE_THRESHOLD = 20_000;

interface ReadParams {
  readonly selector?: string;
  readonly file_path?: string;
  readonly structure_file_path?: string;
}

/** A page without the list is still worth reading. */
async function readStructure(page: PageCall): Promise<CompactPageStructure> {
  const [list, { f, ...facts }] = await Promise.all([
    listElements(page).catch((error: unknown) => {
      logger.warn({ msg: 'Failed to get interactive elements via CDP:', error });
      return { c: 0, e: [], error: failure(error).error };
    }),
    page.run('readFacts'),
  ]);
  return { ...facts, ...list, ...(f && { f }) };
}

/** When another page comes while this one is read, the agent wants that one. So often it is read instead. */
const MOST_READINGS = 3;

async function readPage(call: PageCall, { connection }: LivePage, selector = '') {
  const identify = async () => (await call.send('Page.getFrameTree')).frameTree.frame.loaderId as string;
  for (let readings = 1; ; readings += 1) {
    const isComplete = await connection.waitForWholePage(call);
    const before = await identify();
    call.renew();
    const read = async () => ({
      compact_structure: await readStructure(call),
      html: await call.run('readHtml', selector),
    });
    // A page that goes meanwhile doesn't answer.
    const [reading] = await Promise.allSettled([read()]);
    if (readings < MOST_READINGS && before !== (await identify())) continue;
    if (reading.status === 'rejected') throw reading.reason;
    if (!isComplete) connection.tell(STILL_LOADING);
    return connection.typed.hideIn(reading.value);
  }
}

export async function getDOM(live: LivePage, params: ReadParams = {}): Promise<PageAnswer> {
  const { page, connection } = live;
  const place = () => (page.isDestroyed() ? { url: '', title: '' } : { url: page.getURL(), title: page.getTitle() });
  const answer = await answerCall(() => connection.act((call) => readPage(call, live, params.selector)));
  if (!answer.success) return { ...answer, ...place() };
  const { compact_structure, ...rest } = answer;
  const { file_path, structure_file_path } = params;
  const structure = JSON.stringify(compact_structure);
  const [isStructureSaved, isHtmlSaved] = await Promise.all([
    structure_file_path &&
      Buffer.byteLength(structure) >= STRUCTURE_SIZE_THRESHOLD &&
      saveFile('DOM structure', structure_file_path, structure),
    file_path && saveFile('DOM HTML', file_path, rest.html),
  ]);
  return {
    ...rest,
    ...place(),
    ...(isStructureSaved ? { structure_file_path } : { compact_structure }),
    ...(isHtmlSaved && { file_path }),
  };
}
