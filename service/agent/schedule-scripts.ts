import { Cron } from 'croner';
import type { SearchItem } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { readSchedule } from '../schedules/read-schedule.ts';
import { titleOf } from './chat-title.ts';
import { plain } from './markdown.ts';
import { answerAnything } from './cloud-scripts.ts';
import type { Script } from './scripts.ts';

/** "Every morning at 8, sum up the news": the chat becomes a scheduled task, and its runs stand beside it. */
export const createSchedule: Script = async (turn, tools) => {
  const { feed, chatId } = turn;
  const read = readSchedule(turn.instruction);
  const chat = feed.chats.find(chatId);
  // Within a run everything is said already.
  if (!read?.instruction || !chat || chat.parent_chat_id !== chatId) return answerAnything(turn, tools);

  const { instruction, expression } = read;
  const job = { job_instruction: instruction, cron_expression: expression };
  const title = turn.inLanguage('Schedule', '定时任务');
  const step = { name: 'create_cron_job', type: ToolType.NameBasedToolType, args: job, title };
  await turn.cloudStep(step, { cron_job_id: chatId, ...job });
  feed.chats.update(chatId, { is_cron_chat: true, schedule: { instruction, expression, notification: true } });
  if (chat.chat_title === titleOf(turn.instruction)) feed.title(chatId, titleOf(instruction));

  const format = { dateStyle: 'full', timeStyle: 'short' } as const;
  const next = new Cron(expression).nextRun()?.toLocaleString(turn.inLanguage('en', 'zh-CN'), format) ?? '';
  await turn.say(
    turn.inLanguage(
      `I will do this by myself: **${plain(instruction)}**. The first time is ${next}. You find the results in this task, and can change the time or pause it below.`,
      `我会自动完成：**${plain(instruction)}**。第一次是${next}。结果会出现在本任务中，时间可以在下方修改或暂停。`,
    ),
  );
};

/** What is there in the morning. */
export const sumUpNews: Script = async (turn, { origin }) => {
  const sources: Record<string, SearchItem> = {
    1: { title: 'Harbour Weekly', link: `${origin()}/sites/harbour-town`, source: 'Harbour Weekly' },
    2: { title: 'Tide tables', link: `${origin()}/sites/tide-tables`, source: 'Harbour Weekly' },
  };
  const query = turn.inLanguage('news of today', '今日新闻');
  const search = { name: 'batch_web_search', type: ToolType.BatchSearchGoogle, args: { queries: [{ query }] } };
  await turn.cloudStep(search, { data: [{ query, formatted_content: Object.values(sources) }] });
  await turn.say(
    turn.inLanguage(
      '### The news in short\n\n- **The fish market** opens an hour earlier from today.<citation>1</citation>\n- **The ferry** waits at low tide, until about nine.<citation>2</citation>\n- **The tram** up the hill runs again.<citation>1</citation>',
      '### 新闻摘要\n\n- **鱼市**今天起提前一小时开门。<citation>1</citation>\n- **渡轮**低潮时需要等待，大约到九点。<citation>2</citation>\n- 上山的**电车**恢复运行。<citation>1</citation>',
    ),
    { sources },
  );
};
