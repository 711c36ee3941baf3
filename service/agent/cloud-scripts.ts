import { readFile } from 'node:fs/promises';
import type { SearchItem } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';
import { askConnectors } from './ask-connectors.ts';
import { CLOUD_OFFERS, MACHINE_OFFERS } from './offers.ts';
import { plain } from './markdown.ts';
import type { Script } from './scripts.ts';
import type { Turn } from './turn.ts';

const sample = (name: string) => readFile(new URL(`samples/${name}`, import.meta.url), 'utf8');

/** Writes the to-do list, or, later on, only what changed in it. */
function todoStep(turn: Turn, done: number): Promise<unknown> {
  const tasks = [
    turn.inLanguage('Understand what is wanted', '弄清需求'),
    turn.inLanguage('Look for sources', '查找资料'),
    turn.inLanguage('Read what they say', '阅读资料'),
  ];
  const status = (place: number) => (place < done ? 'completed' : place === done ? 'in_progress' : 'pending');
  const list = tasks.map((content, place) => ({ id: String(place + 1), content, status: status(place) }));
  if (done === 1) return turn.cloudStep({ name: 'todo_write', type: ToolType.TodoWrite, args: { todos: list } }, {});
  const todos = list.slice(1);
  return turn.cloudStep({ name: 'todo_update', type: ToolType.TodoUpdate, args: { todos } }, { todos });
}

/** Any instruction: a to-do list and a search in the cloud, then an answer that says what else can be tried. */
export const answerAnything: Script = async (turn, tools) => {
  const { origin } = tools;
  const topic = turn.instruction.trim().replace(/\s+/g, ' ').slice(0, 120);
  await turn.say(turn.inLanguage('Let me plan this and see what there is to read.', '我先列个计划，再查查资料。'));
  await todoStep(turn, 1);

  const sources: Record<string, SearchItem> = {
    1: {
      title: turn.inLanguage('How tasks run here - Field Notes', '任务如何运行 - 手记'),
      link: `${origin()}/sites/field-notes`,
      source: 'Field Notes',
      snippet: turn.inLanguage(
        'A plan, a search, an answer: the three parts of a task.',
        '计划、检索、回答：一个任务的三个部分。',
      ),
    },
    2: {
      title: turn.inLanguage('Tide tables for beginners - Harbour Weekly', '潮汐表入门 - 港口周刊'),
      link: `${origin()}/sites/tide-tables`,
      source: 'Harbour Weekly',
      snippet: turn.inLanguage('When the ferry leaves, and why it sometimes waits.', '渡轮何时出发，又为何有时要等。'),
    },
  };
  const search = { name: 'batch_web_search', type: ToolType.BatchSearchGoogle, args: { queries: [{ query: topic }] } };
  await turn.cloudStep(search, { data: [{ query: topic, formatted_content: Object.values(sources) }] });
  const told = await askConnectors(turn, tools);
  await todoStep(turn, 3);

  const isFirst = turn.feed.chats.messages(turn.chatId).filter(({ msg_type: type }) => type === 1).length <= 1;
  const opening = turn.inLanguage(
    `I have your request: **${plain(topic)}**\n\nI am the scripted agent of the development service, not a model, so I cannot judge it for you. My steps are laid out like those of a real task: a plan, a search, then the answer.<citation>1,2</citation>`,
    `收到你的请求：**${plain(topic)}**\n\n我是开发服务的脚本代理，不是模型，无法替你判断。不过步骤与真实任务一样：先计划，再检索，最后回答。<citation>1,2</citation>`,
  );
  const list = (offers: typeof CLOUD_OFFERS) =>
    offers.map(([english, chinese]) => `- ${turn.inLanguage(english, chinese)}`).join('\n');
  const offers = [
    turn.inLanguage('### What you can ask me to show', '### 你可以让我演示'),
    list(CLOUD_OFFERS),
    turn.inLanguage('On your own machine, in this chat’s folder:', '在你的电脑上，本次对话的文件夹中：'),
    list(MACHINE_OFFERS),
  ].join('\n\n');
  const closing = turn.inLanguage('What shall we do next?', '接下来做什么？');
  const parts = [opening, ...told, isFirst ? offers : closing];
  await turn.say(parts.join('\n\n'), { sources });
};

export const writeLongAnswer: Script = async (turn) => {
  await turn.say(await sample(turn.inLanguage('long-answer.en.md', 'long-answer.zh.md')));
};

export const reasonFirst: Script = async (turn) => {
  const thinking = turn.inLanguage(
    'The user wants to see how I get to an answer, not only the answer.\n\nLet me take a small problem: three boats, two berths, and every boat needs the berth for an hour. One boat has to wait. If the smallest waits, nobody is late, because it can leave at any tide.\n\nSo the order is: the two large boats first, then the small one.',
    '用户想看到思考的过程，而不只是结果。\n\n举个小例子：三条船，两个泊位，每条船都要停一小时，总有一条得等。让最小的船等，就没有人会晚点，因为它任何潮位都能出港。\n\n所以顺序是：先停两条大船，再停小船。',
  );
  const answer = turn.inLanguage(
    'Let the two large boats in first and the small one after them. It is the only one that **does not depend on the tide**, so waiting costs it nothing.',
    '先让两条大船进港，小船随后。只有小船**不受潮位限制**，等一等也没有损失。',
  );
  await turn.say(answer, { thinking });
};

export const askUser: Script = (turn) =>
  turn.ask(
    turn.inLanguage(
      'Before I go on: should the plan be for **one day** or for **the whole weekend**?',
      '继续之前想确认一下：计划按**一天**做，还是按**整个周末**做？',
    ),
  );

export const takeAnswer: Script = async (turn) => {
  const answer = turn.instruction.trim();
  await turn.say(
    turn.inLanguage(
      `Thank you, I will go with “${plain(answer)}”. The plan starts at the harbour and leaves the afternoon free.`,
      `好的，就按“${plain(answer)}”来。计划从港口开始，下午留给你自由安排。`,
    ),
  );
};

export const fail: Script = async (turn) => {
  const search = {
    name: 'batch_web_search',
    type: ToolType.BatchSearchGoogle,
    args: { queries: [{ query: 'harbour' }] },
  };
  if (turn.isRetry) {
    await turn.cloudStep(search, { data: [] });
    await turn.say(
      turn.inLanguage('This time it worked: the search service answered.', '这次成功了：检索服务有了响应。'),
    );
    return undefined;
  }
  await turn.say(turn.inLanguage('I am starting on it. This one is going to fail.', '我开始处理。这个任务将会失败。'));
  return turn.failStep(search, turn.inLanguage('The search service did not answer.', '检索服务没有响应。'));
};

export const makeReport: Script = async (turn, { objects, storageOrigin }) => {
  const name = turn.inLanguage('weekend-plan.md', '周末计划.md');
  const text = await sample(turn.inLanguage('report.en.md', 'report.zh.md'));
  await turn.say(turn.inLanguage('I will put it on one page that you can keep.', '我把它整理成一页，方便你保存。'));
  const args = { file_path: name, content: text };
  await turn.cloudStep({ name: 'write_file', type: ToolType.WriteFile, args }, { file_path: name });
  const object = chatObject(turn.chatId, name);
  objects.put(object, Buffer.from(text), contentTypeOf(name));

  const summary = turn.inLanguage(
    'The plan is ready: two days, **€310**, and two things to book ahead.',
    '计划已完成：两天，**2400 元**，有两件事需要提前预订。',
  );
  const keyFiles = [{ file_path: name, is_final_report: true, description: turn.inLanguage('The plan', '计划') }];
  const result = { task_summary: summary, key_files: keyFiles };
  await turn.cloudStep({ name: 'task_done', type: ToolType.TaskDone, args: result }, result);
  const address = `${storageOrigin()}/${object.split('/').map(encodeURIComponent).join('/')}`;
  turn.deliver([{ file: { file_name: name, file_url: address, is_final_report: true } }]);
};
