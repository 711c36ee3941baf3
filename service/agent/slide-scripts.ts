import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { Script } from './scripts.ts';
import { deckPath, makeDeck, publishDeck } from './slide-deck.ts';

/** Makes a slide deck, page by page, and publishes it. */
export const makeSlides: Script = async (turn, tools) => {
  const deck = await makeDeck((...words) => turn.inLanguage(...words), turn.isChinese ? 'zh' : 'en');
  await turn.say(turn.inLanguage('Six slides, with a chart of the tide.', '共六页，其中一页是潮汐图表。'));
  for (const { name, content } of deck.files) {
    if (!deck.slides.includes(name)) continue;
    const file_path = deckPath(name);
    const args = { file_path, content: Buffer.from(content).toString() };
    await turn.cloudStep({ name: 'write_file', type: ToolType.WriteFile, args }, { file_path });
  }
  const { connect_domains: domains } = publishDeck(tools, turn.chatId, deck);
  const args = { path: deckPath('') };
  await turn.cloudStep({ name: 'deploy', type: ToolType.Deploy, args }, { website_url: domains?.[0]?.domain });
  await turn.say(
    turn.inLanguage('The slides are ready. Open them, and change what you like.', '幻灯片已完成，打开后可以随意修改。'),
  );
  turn.deliver([]);
  turn.feed.notify(turn.chatId, { type: AgentNotifyType.WebsitePublish });
};
