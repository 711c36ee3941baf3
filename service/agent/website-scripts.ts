import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { WebsiteEnv, WebsiteType } from '#contract/records/website-codes.ts';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';
import { readArchive } from '../web/tar.ts';
import { harbourSite } from './harbour-site.ts';
import { plain } from './markdown.ts';
import { transferFiles } from './on-machine.ts';
import type { Script, Tools } from './scripts.ts';
import { baseName, moveStep } from './transfer-scripts.ts';
import type { Turn } from './turn.ts';

type Files = Iterable<readonly [name: string, content: Uint8Array]>;

/** Stores a folder in the chat and publishes it, with a draft in which changes can be tried. Answers its address. */
export function publish(turn: Turn, { objects, sites }: Tools, folder: string, files: Files): string {
  for (const [name, content] of files) {
    objects.put(chatObject(turn.chatId, `${folder}/${name}`), content, contentTypeOf(name));
  }
  const site = { website_type: WebsiteType.Website, dist_path: `/workspace/${folder}` };
  const draft = sites.add(turn.chatId, { ...site, mode: WebsiteEnv.Preview });
  const published = sites.add(turn.chatId, { ...site, preview_website_id: draft.website_id });
  return published.connect_domains?.[0]?.domain ?? '';
}

export function deliver(turn: Turn): void {
  turn.deliver([]);
  turn.feed.notify(turn.chatId, { type: AgentNotifyType.WebsitePublish });
}

/** Takes a folder of the user's machine to the web. */
export const deployFolder: Script = async (turn, tools, path = '') => {
  const step = { name: 'deploy', type: ToolType.Deploy, args: { path } };
  const files = [{ file_path: path }];
  const [archive] = await moveStep(turn, step, () => transferFiles(turn, tools, 'Deploy', files));
  const packed = archive?.cdn_url && tools.objects.get(archive.cdn_url);
  if (!packed) return;
  const folder = baseName(path);
  publish(turn, tools, folder, readArchive(packed.content));
  await turn.say(
    turn.inLanguage(
      `**${plain(folder)}** is deployed, ${packed.content.length} bytes packed.`,
      `**${plain(folder)}** 已部署，压缩后 ${packed.content.length} 字节。`,
    ),
  );
  deliver(turn);
};

export const publishSite: Script = async (turn, tools) => {
  const folder = 'harbour-site';
  const address = publish(turn, tools, folder, await harbourSite((...words) => turn.inLanguage(...words)));
  await turn.cloudStep({ name: 'deploy', type: ToolType.Deploy, args: { path: folder } }, { website_url: address });
  await turn.say(turn.inLanguage('The site about the harbour town is published.', '港口小镇的网站已发布。'));
  deliver(turn);
};
