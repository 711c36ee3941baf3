import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus, type ToolCall } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';

const wording = {
  en: {
    question: 'When can we sail into the old harbour on Saturday? See https://tides.example.com/harbour?day=saturday',
    plan: 'I will look at the tide tables first, then at the depth of the entrance.',
    search: 'tide table old harbour saturday',
    task: 'Compare the berths',
    berths: 'The **north quay** has room for two boats of this size.',
    price: 'It costs 24 € a night, and the price list is from May.',
    answer:
      'Come in **between 11:10 and 14:00**. The entrance is then at least 2.4 m deep.\n\n| | High | Depth |\n|---|---|---|\n| Saturday | 12:40 | 3.1 m |\n| Sunday | 13:25 | 2.9 m |',
    report: 'Harbour report.pdf',
    next: 'And what if we are late?',
    thinking: 'The next high tide is at 01:05, in the dark. The lights of the entrance are listed as working.',
  },
  zh: {
    question: '星期六我们什么时候可以驶入老港口？参见 https://tides.example.com/harbour?day=saturday',
    plan: '我先查潮汐表，再看入口的水深。',
    search: '老港口 星期六 潮汐表',
    task: '比较泊位',
    berths: '**北码头**还能停两艘这样大小的船。',
    price: '每晚 24 欧元，价目表是五月的。',
    answer:
      '请在 **11:10 到 14:00 之间**进港，那时入口水深至少 2.4 米。\n\n| | 高潮 | 水深 |\n|---|---|---|\n| 星期六 | 12:40 | 3.1 米 |\n| 星期日 | 13:25 | 2.9 米 |',
    report: '港口报告.pdf',
    next: '如果我们迟到了呢？',
    thinking: '下一次高潮在 01:05，天是黑的。入口的灯标显示工作正常。',
  },
};

type Fields = Partial<ChatMessage>;

/** A task with everything that a chat can show, and one that is still running. */
export function demoChat(language: 'en' | 'zh') {
  const words = wording[language];
  let id = 0;
  const message = (fields: Fields): ChatMessage => {
    id += 1;
    return { msg_id: id, msg_type: MessageType.Agent, msg_content: '', timestamp: id, ...fields };
  };
  const call = (type: ToolType, name: string, args: object, more: Partial<ToolCall> = {}): ToolCall => ({
    tool_call_id: `call-${id}`,
    tool_call_name: name,
    tool_type: type,
    tool_call_args: JSON.stringify(args),
    tool_call_status: ToolCallStatus.Finished,
    ...more,
  });
  /** The id of the message that runs the sub-agent. */
  const SUB_AGENT = 7;
  const inSubAgent = { parent_msg_id: SUB_AGENT };

  const messages = [
    message({ msg_type: MessageType.User, msg_content: words.question }),
    message({ msg_content: words.plan }),
    message({
      tool_call: call(ToolType.BatchSearchGoogle, 'batch_web_search', { queries: [{ query: words.search }] }),
    }),
    message({ tool_call: call(ToolType.ReadFile, 'read_file', { file_path: 'charts/old-harbour.md' }) }),
    message({
      tool_call: call(
        ToolType.Bash,
        'bash',
        { command: 'python3 depth.py --chart charts/old-harbour.csv --draught 1.9 --from 2026-05-02T06:00' },
        { tool_call_status: ToolCallStatus.Failed },
      ),
    }),
    message({
      tool_call: call(ToolType.ExtractContentFromWebsites, 'extract_content_from_websites', {
        tasks: [{ url: 'https://tides.example.com/tables' }, { url: 'https://harbour.example.org/berths/north-quay' }],
      }),
    }),
    message({ tool_call: call(ToolType.NameBasedToolType, 'inner.basic.Task.v1', { subagent_type: words.task }) }),
    message({ ...inSubAgent, msg_content: words.berths }),
    message({ ...inSubAgent, msg_content: words.price }),
    message({ msg_content: words.answer }),
    message({
      msg_type: MessageType.File,
      attachments: [
        { file: { file_name: words.report, file_url: 'chat/report.pdf', is_final_report: true } },
        { file: { file_name: 'depths.csv', file_url: 'chat/depths.csv' } },
        { file: { file_name: 'old-harbour.png', file_url: 'chat/old-harbour.png' } },
      ],
    }),
    message({
      msg_type: MessageType.User,
      msg_content: words.next,
      attachments: [{ file: { file_name: 'logbook.docx' }, desktop_path: '/home/robin/logbook.docx' }],
    }),
    message({
      tool_call: call(
        ToolType.DeepThinking,
        'deep_thinking',
        {},
        { tool_call_status: ToolCallStatus.Start, tool_call_result_data: JSON.stringify({ content: words.thinking }) },
      ),
    }),
    message({
      tool_call: call(
        ToolType.BatchSearchGoogle,
        'batch_web_search',
        { queries: [{ query: words.search }] },
        { tool_call_status: ToolCallStatus.Start },
      ),
    }),
  ];
  return { messages, status: ChatStatus.Generating };
}
