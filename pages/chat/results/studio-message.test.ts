import { beforeEach, expect, test } from 'vitest';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { findStudioMessage } from './studio-message.ts';

beforeEach(() => {
  openNodePage(new ScriptedShell().globals());
  keepStore(buildStore(pageReducers));
});

const message = (msg_id: number, timestamp: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  msg_id,
  timestamp,
  msg_type: MessageType.Agent,
  msg_content: '',
  ...more,
});
const attachments = (file_name: string) => [{ file: { file_name } }];
const call = (tool_type: number, tool_call_args = '{}') => ({
  tool_call: { tool_call_id: 'a', tool_call_name: 'x', tool_type, tool_call_args },
});
const file = { msg_type: MessageType.File };

const cases: [name: string, messages: ChatMessage[], chosen: [number, StudioTab] | undefined][] = [
  ['nothing to show', [message(1, 1), message(2, 2, call(ToolType.AskHuman))], undefined],
  ['the newest step', [message(2, 2, call(ToolType.Bash)), message(1, 1, call(ToolType.Bash))], [2, StudioTab.default]],
  [
    'of two at once the first',
    [message(1, 1, call(ToolType.Bash)), message(2, 1, call(ToolType.Bash))],
    [1, StudioTab.default],
  ],
  ['a step without arguments or result', [message(1, 1, call(ToolType.Bash, ''))], undefined],
  ['a file', [message(1, 1, { ...file, attachments: attachments('a.md') })], [1, StudioTab.files]],
  ['only an address', [message(1, 1, { ...file, attachments: attachments('deploy_url.txt') })], undefined],
  ['what the user attached', [message(1, 1, { msg_type: MessageType.User, attachments: attachments('a') })], undefined],
  ['a copied chat', [message(1, 1, { msg_type: MessageType.Remix })], [1, StudioTab.default]],
];
for (const [name, messages, chosen] of cases) {
  test(name, () => {
    const choice = findStudioMessage(messages);
    expect(choice && [choice.message.msg_id, choice.key]).toEqual(chosen);
  });
}
