import type { ChatMessage, MessageAttachment } from '#contract/records/message.ts';
import { extractUrls } from '#pages/base/addresses/extract-urls.ts';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { DEPLOY_URL_KEY, TEXT_FILE_TYPES } from '#pages/core/deliverables.ts';
import { fetchDeployUrl } from '#pages/core/links/deploy-url.ts';

export const FinalDisplayType = { FinalReport: 'final_report', DeployUrl: 'deploy_url' } as const;
export type FinalDisplayType = (typeof FinalDisplayType)[keyof typeof FinalDisplayType];

export interface FinalDisplayItem extends Partial<MessageAttachment> {
  type: FinalDisplayType;
  file_url: string;
  file_name: string;
  text?: string;
}

/** The deliverable that the studio panel shows of a finished task. */
export interface FinalDisplay {
  url: string;
  fileName: string;
  text: string;
  type: FinalDisplayType;
  list: FinalDisplayItem[];
}

const LINK_FILE = `${DEPLOY_URL_KEY}.txt`;

export interface FinalReport {
  readonly final_report?: MessageAttachment;
  readonly deploy_url?: MessageAttachment;
  /** What the display can switch to. */
  readonly list: FinalDisplayItem[];
}

/** Finds among the files of a message what its task was for. */
export function pickFinalReport(attachments: readonly MessageAttachment[] = []): FinalReport {
  const finals = attachments.filter(({ file }) => file.is_final_report);
  const final_report = finals.find(({ file }) => file.file_name.includes('.pdf')) ?? finals[0];
  const deploy_url = attachments.find(({ file }) => file.file_name.includes(LINK_FILE));
  const isDocument = ({ file }: MessageAttachment) => /\.pdf$/i.test(file.file_name);
  const documentsFirst = finals.toSorted((a, b) => Number(isDocument(b)) - Number(isDocument(a)));
  const list = deploy_url
    ? [toItem(deploy_url, FinalDisplayType.DeployUrl)]
    : documentsFirst.map((report) => toItem(report, FinalDisplayType.FinalReport));
  return { final_report, deploy_url, list };
}

function toItem({ file }: MessageAttachment, type: FinalDisplayType): FinalDisplayItem {
  return { type, file_url: file.file_url ?? '', file_name: file.file_name };
}

/** The display of a message's report or published site; null when it has neither, or it cannot be read. */
export async function processFileMessage(
  message: ChatMessage,
  pick: typeof pickFinalReport,
): Promise<FinalDisplay | null> {
  try {
    const { final_report, deploy_url, list } = pick(message.attachments);
    const target = deploy_url ?? final_report;
    if (!target) return null;
    const { file_url: url = '', file_name } = target.file;
    if (!deploy_url) {
      return {
        url,
        fileName: file_name,
        text: await readFileText(url, file_name),
        type: FinalDisplayType.FinalReport,
        list,
      };
    }
    const text = await fetchDeployUrl(url);
    const site = list.find(({ type }) => type === FinalDisplayType.DeployUrl);
    const deliverables = await readDeliverables(text, message.attachments);
    const items = deliverables.map(({ item }) => item);
    return {
      url,
      fileName: 'Website',
      text,
      type: FinalDisplayType.DeployUrl,
      list: slidesLast([...(site ? [{ ...site, text: extractUrls(text)[0] ?? text, file_url: url }] : []), ...items]),
    };
  } catch (error) {
    console.error('Failed to process file message:', error);
    return null;
  }
}

/** The display of one deliverable file. Rejects when it cannot be read. */
export async function processDeployFile(
  address: string,
  name: string,
  attachments: readonly MessageAttachment[] | undefined,
  list: FinalDisplayItem[] = [],
): Promise<FinalDisplay> {
  if (name !== DEPLOY_URL_KEY) {
    const text = await readFileText(address, name);
    return { url: address, fileName: name, text, type: FinalDisplayType.FinalReport, list };
  }
  const text = await fetchText(address);
  const siteAddress = extractUrls(text)[0];
  const deliverables = await readDeliverables(text, attachments);
  const items = deliverables.filter(({ isRead }) => isRead).map(({ item }) => item);
  const slidesFirst = items.toSorted((a, b) => Number(isSlideDeck(b.file_name)) - Number(isSlideDeck(a.file_name)));
  const type = FinalDisplayType.DeployUrl;
  const site: FinalDisplayItem = { text: siteAddress ?? '', file_url: address, file_name: name, type };
  return { url: address, fileName: name, text: siteAddress ?? text, type, list: [site, ...slidesFirst] };
}

/** The display of another item of the list, which is named by its address or its text. */
export async function switchFinalDisplay(
  key: string,
  list: readonly FinalDisplayItem[] = [],
): Promise<FinalDisplay | null> {
  try {
    const item = list.find(({ file_url, text }) => file_url === key || text === key);
    if (!item) return null;
    const { file_url: url, file_name: fileName, type } = item;
    const isMarkdown = type !== FinalDisplayType.DeployUrl && getFileType(fileName) === FileType.MD;
    return { url, fileName, text: isMarkdown ? await fetchText(url) : (item.text ?? ''), type, list: [...list] };
  } catch (error) {
    console.error('Failed to switch file display:', error);
    return null;
  }
}

interface Deliverable {
  readonly item: FinalDisplayItem;
  readonly isRead: boolean;
}

/** A link file can name further files of its message, one in a line, between its first and its second colon. */
async function readDeliverables(text: string, attachments: readonly MessageAttachment[] = []): Promise<Deliverable[]> {
  const names = text.split('\n').flatMap((line) => line.split(':')[1]?.trim() || []);
  return Promise.all(
    names.flatMap((name) => {
      const attachment = attachments.find(({ file }) => baseName(file.file_name) === baseName(name));
      return attachment ? readDeliverable(name, attachment) : [];
    }),
  );
}

async function readDeliverable(name: string, attachment: MessageAttachment): Promise<Deliverable> {
  const { file_url = '' } = attachment.file;
  const item = { ...attachment, text: '', file_url, file_name: name, type: FinalDisplayType.FinalReport };
  if (isSlideDeck(name)) return { item, isRead: true };
  try {
    return { item: { ...item, text: await readFileText(file_url, name) }, isRead: true };
  } catch (error) {
    console.error('Failed to fetch content for file:', name, error);
    return { item, isRead: false };
  }
}

const isSlideDeck = (name: string) => /\.pptx?$/i.test(name);

/** The site first, then what can be read, then slide decks. */
function slidesLast(items: readonly FinalDisplayItem[]): FinalDisplayItem[] {
  const place = ({ file_name, type }: FinalDisplayItem) =>
    isSlideDeck(file_name) ? 2 : Number(type !== FinalDisplayType.DeployUrl);
  return items.toSorted((a, b) => place(a) - place(b));
}

/** The text of a file; of anything else only its address counts. */
async function readFileText(address: string, name: string): Promise<string> {
  return TEXT_FILE_TYPES.includes(getFileType(name)) ? fetchText(address) : '';
}

async function fetchText(address: string): Promise<string> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`Status ${response.status}`);
  return response.text();
}
