import type { ChatWebsite } from '#contract/records/chat.ts';
import { DomainConnectStatus, DomainProvider, WebsiteEnv } from '#contract/records/website-codes.ts';
import { PICKER_SCRIPT } from '#inject/element-picker/picker-script.ts';
import type { ChatStore } from './chat-store.ts';
import { chatObject, type ObjectStore, type StoredObject } from './object-store.ts';

/** Where published sites lie; below it come the ids of the chat and of the website. */
export const PUBLISHED_PATH = '/sites/published/';

const WATERMARK =
  '<a href="https://example.com" style="position:fixed;right:12px;bottom:12px;font:12px system-ui;color:#888">Made with Orbisk</a>';

/** Websites and slide decks as everybody sees them: what lay in their folder when they were deployed last. */
export class DeployedSites {
  readonly #chats: ChatStore;
  readonly #objects: ObjectStore;
  readonly #origin: () => string;

  constructor(chats: ChatStore, objects: ObjectStore, origin: () => string) {
    this.#chats = chats;
    this.#objects = objects;
    this.#origin = origin;
  }

  /** Publishes a folder of the chat as a new website. */
  add(chatId: number, fields: Omit<Partial<ChatWebsite>, 'website_id'>): ChatWebsite {
    const created = this.#chats.now();
    const domain = `${this.#origin()}${PUBLISHED_PATH}${chatId}/${created}`;
    const website: ChatWebsite = {
      mode: WebsiteEnv.Prod,
      ...fields,
      website_id: created,
      create_timestamp: created,
      connect_domains: [{ domain, type: DomainProvider.Default, status: DomainConnectStatus.Connected }],
    };
    this.save(chatId, website);
    this.deploy(chatId, created);
    return website;
  }

  find(chatId: number, websiteId: number): ChatWebsite | undefined {
    return this.#chats.find(chatId)?.chat_websites?.[websiteId];
  }

  save(chatId: number, website: ChatWebsite): void {
    const known = this.#chats.find(chatId)?.chat_websites;
    this.#chats.update(chatId, { chat_websites: { ...known, [website.website_id]: website } });
  }

  remove(chatId: number, websiteId: number): void {
    const { [websiteId]: _removed, ...others } = this.#chats.find(chatId)?.chat_websites ?? {};
    this.#chats.update(chatId, { chat_websites: others });
    this.#objects.removeAll(this.#place(chatId, websiteId, ''));
  }

  /** Tells whether there is anything to deploy. */
  deploy(chatId: number, websiteId: number): boolean {
    const { dist_path: path } = this.find(chatId, websiteId) ?? {};
    const folder = path && `${chatObject(chatId, path)}/`;
    const files = folder ? this.#objects.list(folder) : [];
    if (files.length > 0) this.#objects.removeAll(this.#place(chatId, websiteId, ''));
    for (const { name } of files) {
      const object = this.#objects.get(name);
      if (object)
        this.#objects.put(this.#place(chatId, websiteId, name.slice(folder?.length)), object.content, object.type);
    }
    return files.length > 0;
  }

  /** With what the service puts into each page: it is in no file of the site. Without a name it is the first page. */
  read(chatId: number, websiteId: number, name: string): StoredObject | undefined {
    const object = this.#objects.get(this.#place(chatId, websiteId, name || this.#firstPage(chatId, websiteId)));
    if (!object?.type.startsWith('text/html')) return object;
    const watermark = this.find(chatId, websiteId)?.remove_watermark ? '' : WATERMARK;
    const additions = `${watermark}<script>${PICKER_SCRIPT}</script>`;
    const page = new TextDecoder().decode(object.content).replace(/(?=<\/body>)|$/, () => additions);
    return { ...object, content: new TextEncoder().encode(page) };
  }

  #firstPage(chatId: number, websiteId: number): string {
    const { extra_params: parameters = '{}' } = this.find(chatId, websiteId) ?? {};
    const { slides_files: slides } = JSON.parse(parameters) as { slides_files?: string[] };
    return slides?.[0] ?? 'index.html';
  }

  #place(chatId: number, websiteId: number, name: string): string {
    return `published/${chatId}/${websiteId}/${name}`;
  }
}
