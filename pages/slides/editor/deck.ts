import type { ChatWebsite } from '#contract/records/chat.ts';
import { slideFilesOf } from '#pages/websites/slide-files.ts';

/** A slide deck as its editor needs it. */
export interface EditedDeck {
  readonly chatId: number;
  readonly websiteId: number;
  /** Where each slide is published, and the file of the chat that it comes from. */
  readonly slides: readonly string[];
  readonly paths: readonly string[];
}

/** A name can have signs that mean something in an address. */
const asAddress = (file: string) => file.split('/').map(encodeURIComponent).join('/');

export function readDeck(chatId: number, website: ChatWebsite): EditedDeck {
  const [first] = website.connect_domains ?? [];
  const base = (first?.domain ?? '').replace(/\/$/, '');
  const folder = (website.dist_path ?? '').replace('/workspace/', '').replace(/\/$/, '');
  const files = slideFilesOf(website);
  return {
    chatId,
    websiteId: website.website_id,
    slides: files.map((file) => `${base}/${asAddress(file)}`),
    paths: files.map((file) => `${folder}/${file}`),
  };
}
