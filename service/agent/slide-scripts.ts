import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { WebsiteType } from '#contract/records/website-codes.ts';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';
import type { Script } from './scripts.ts';
import { makeDeck } from './slide-deck.ts';

const FOLDER = 'harbour-deck';

/** Makes a slide deck, piece by piece, and publishes it. */
export const makeSlides: Script = async (turn, tools) => {
  const { slides, files } = await makeDeck((...words) => turn.inLanguage(...words), turn.isChinese ? 'zh' : 'en');
  await turn.say(turn.inLanguage('Six slides, with a chart of the tide.', '共六页，其中一页是潮汐图表。'));
  for (const { name, content } of files) {
    const path = `${FOLDER}/${name}`;
    tools.objects.put(chatObject(turn.chatId, path), content, contentTypeOf(name));
    if (!slides.includes(name)) continue;
    const args = { file_path: path, content: Buffer.from(content).toString() };
    await turn.cloudStep({ name: 'write_file', type: ToolType.WriteFile, args }, { file_path: path });
  }
  const website = tools.sites.add(turn.chatId, {
    website_type: WebsiteType.PPT,
    project_type: 'webPPT',
    dist_path: `/workspace/${FOLDER}`,
    extra_params: JSON.stringify({ slides_files: slides }),
  });
  const address = website.connect_domains?.[0]?.domain;
  await turn.cloudStep({ name: 'deploy', type: ToolType.Deploy, args: { path: FOLDER } }, { website_url: address });
  await turn.say(
    turn.inLanguage('The slides are ready. Open them, and change what you like.', '幻灯片已完成，打开后可以随意修改。'),
  );
  turn.deliver([]);
  turn.feed.notify(turn.chatId, { type: AgentNotifyType.WebsitePublish });
};
