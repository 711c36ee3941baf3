import type { SlideDeck } from '#contract/frames/slide-editor.ts';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { siteAddress } from '#pages/websites/site-address.ts';
import { slideFilesOf } from '../export/slide-files.ts';

/** A slide deck as its editor needs it. */
export interface EditedDeck extends SlideDeck {
  readonly websiteId: number;
}

/** A name can have signs that mean something in an address. */
const asAddress = (file: string) => file.split('/').map(encodeURIComponent).join('/');

export function readDeck(chatId: number, website: ChatWebsite): EditedDeck {
  const [first] = website.connect_domains ?? [];
  const base = siteAddress(first?.domain ?? '').replace(/\/$/, '');
  const folder = (website.dist_path ?? '').replace('/workspace/', '').replace(/\/$/, '');
  const files = slideFilesOf(website);
  return {
    chatId,
    websiteId: website.website_id,
    slides: files.map((file) => `${base}/${asAddress(file)}`),
    paths: files.map((file) => `${folder}/${file}`),
  };
}
