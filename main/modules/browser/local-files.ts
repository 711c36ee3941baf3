import { realpath, stat } from 'node:fs/promises';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Session, WebContents } from 'electron';
import { isWithin } from '#main/modules/file/resolve-place.ts';

/** The file behind an address, with all links resolved. Other machines' files are none of ours. */
async function findFile(address: string): Promise<string | undefined> {
  const url = URL.parse(address);
  if (url?.protocol !== 'file:' || url.host) return undefined;
  return realpath(fileURLToPath(url)).catch(() => undefined);
}

/** Which files of this machine the pages of one view may load. */
export class LocalFiles {
  static readonly #byPage = new Map<number, LocalFiles>();
  readonly #page: WebContents;
  readonly #folders = new Set<string>();
  /** A page that is about to be replaced must not use what its successor may. */
  #replacement: Promise<unknown> = Promise.resolve();

  constructor(page: WebContents) {
    this.#page = page;
    this.admitPage(page);
  }

  /** Pop-ups follow the rules of the view that opened them. */
  admitPage(page: WebContents) {
    const { id } = page;
    LocalFiles.#byPage.set(id, this);
    page.once('destroyed', () => LocalFiles.#byPage.delete(id));
  }

  /** The user has allowed this page. It gets the files of the chat's folder or, if it lies elsewhere, of its own. */
  async allow(address: string, chatFolder?: string) {
    if (!/^file:/i.test(address)) return;
    const file = await findFile(address);
    if (!file) throw new Error(`File not found: ${address}`);
    const folder = chatFolder && (await realpath(chatFolder).catch(() => undefined));
    if (folder && isWithin(folder, file)) this.#folders.add(folder);
    else this.#folders.add((await stat(file)).isDirectory() ? file : dirname(file));
  }

  #findFolder(file: string | undefined): string | undefined {
    const found = file === undefined ? [] : [...this.#folders].filter((folder) => isWithin(folder, file));
    return found.toSorted((a, b) => b.length - a.length)[0];
  }

  async mayOpen(address: string): Promise<boolean> {
    return this.#findFolder(await findFile(address)) !== undefined;
  }

  async #mayLoad({ url, resourceType }: Electron.OnBeforeRequestListenerDetails): Promise<boolean> {
    if (resourceType === 'mainFrame') {
      this.#replacement = new Promise((resolve) => {
        for (const name of ['did-navigate', 'did-stop-loading', 'destroyed'])
          this.#page.once(name as 'did-navigate', resolve);
      });
      return this.mayOpen(url);
    }
    await this.#replacement;
    const [file, shown] = await Promise.all([findFile(url), findFile(this.#page.getURL())]);
    const folder = this.#findFolder(shown);
    return file !== undefined && folder !== undefined && isWithin(folder, file);
  }

  /** Without this a local page could read every file of the user. */
  static guard(session: Session) {
    session.webRequest.onBeforeRequest({ urls: ['file:///*'] }, (details, answer) => {
      const files = LocalFiles.#byPage.get(details.webContentsId ?? 0);
      const decision = files ? files.#mayLoad(details) : Promise.resolve(false);
      void decision.catch(() => false).then((mayLoad) => answer({ cancel: !mayLoad }));
    });
  }
}
