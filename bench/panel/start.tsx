import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus, type ToolCall } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { ChatColumns } from '#pages/app/chat/ChatColumns.tsx';
import { loadTexts } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { ChatMessageList } from '#pages/conversation/messages/ChatMessageList.tsx';
import { EventTexts } from '#pages/core/push/event-texts.ts';
import { appStore, keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { setCurrentChat } from '#pages/core/store/shared-actions.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { frame, painted, pause, stream } from '../page-time.ts';
import source from '../../pages/chat/history/message-changes.ts?raw';

const CHAT = 5;
const panel = () => document.getElementById('kvd-studio')?.textContent ?? '';

/** Milliseconds until the panel shows something, painted. */
async function timeUntil(isShown: () => boolean, act: () => void): Promise<number> {
  const start = performance.now();
  act();
  while (!isShown()) await frame();
  await painted();
  return performance.now() - start;
}

const command = (index: number, output: string): ChatMessage => ({
  msg_id: index + 1,
  msg_type: MessageType.Agent,
  msg_content: '',
  timestamp: index + 1,
  tool_call: {
    tool_call_id: `command ${index}`,
    tool_call_name: 'bash',
    tool_type: ToolType.Bash,
    tool_call_status: ToolCallStatus.Finished,
    tool_call_args: JSON.stringify({ command: `grep -n "day ${index}." tides.txt` }),
    tool_call_result_data: JSON.stringify({ stdout: output }),
  },
});

function openChat(messages: ChatMessage[]): void {
  appStore.dispatch(setCurrentChat({ chat_id: CHAT, messages }));
}

const stepButtons = () => [...document.querySelectorAll<HTMLElement>('#message-container button')];

/** A chat with so many steps, of which the last is in view. Those above it have been drawn as well. */
async function openSteps(count: number): Promise<void> {
  openChat(Array.from({ length: count }, (_, index) => command(index, `Result ${index}.`)));
  while (!panel().includes(`day ${count - 1}.`) || stepButtons().length !== count) await frame();
  await pause(500);
}

let aim: HTMLElement | undefined;
/** Finds one of the last steps, which is no part of a click on it. */
function aimAt(index: number): void {
  aim = stepButtons().findLast(({ textContent }) => textContent?.includes(`day ${index}.`));
}

/** A click on that step, until the panel shows it. */
const pickStep = (index: number): Promise<number> =>
  timeUntil(
    () => panel().includes(`Result ${index}.`),
    () => aim?.click(),
  );

const text = source.repeat(Math.ceil(1_200_000 / source.length));
let file: { readonly texts: EventTexts; readonly id: string; length: number } | undefined;

/** The file that the agent writes grows by so many characters. */
function write(characters: number): void {
  if (!file) return;
  const { texts, id, length } = file;
  const written = JSON.stringify(text.slice(length, length + characters)).slice(1, -1);
  const added = length === 0 ? `{"file_path":"tides.ts","content":"${written}` : written;
  file.length += characters;
  const call: ToolCall = {
    tool_call_id: id,
    tool_call_name: 'write_file',
    tool_type: ToolType.WriteFile,
    tool_call_status: ToolCallStatus.Start,
  };
  texts.complete({ event: { type: 1 }, texts: [{ record: call, field: 'tool_call_args', id, added }] });
  const chunk = { msg_id: 1, msg_content: '', timestamp: Date.now(), tool_calls: [call] };
  appStore.dispatch(historyActions.addChatMessageChunk({ chat_id: CHAT, chunk }));
}

/** A file of which so much is written already. */
async function openFile(length: number): Promise<void> {
  openChat([]);
  file = { texts: new EventTexts(), id: `file ${performance.now()}`, length: 0 };
  write(length);
  while (!document.querySelector('#kvd-studio .view-line')) await frame();
  await pause(1000);
}

const grow = (chunks: number, characters: number) => stream(chunks, () => write(characters));

const output = `${'12:40 high, 18:55 low: the boats lie on the sand until noon\n'.repeat(90_000)}the end`;

/** A click on a command that has put out a lot. */
async function showOutput(): Promise<number> {
  openChat([command(0, output), command(1, '')]);
  await pause(1000);
  const [step] = document.querySelectorAll<HTMLElement>('#message-container button');
  // To read all of it would take its time as well.
  const lastText = () => [...document.querySelectorAll('#kvd-studio .long-text')].at(-1)?.lastChild?.textContent;
  return timeUntil(
    () => lastText()?.endsWith('the end') ?? false,
    () => step?.click(),
  );
}

/** The same text in one element, as large. */
async function showPlain(): Promise<number> {
  const pre = document.createElement('pre');
  pre.style.cssText = 'position: fixed; inset: 0 0 0 50%; overflow: auto; white-space: pre-wrap';
  const time = await timeUntil(
    () => true,
    () => {
      pre.textContent = output;
      document.body.append(pre);
    },
  );
  pre.remove();
  await pause(200);
  return time;
}

const bench = { openSteps, aimAt, pickStep, openFile, grow, pause, showOutput, showPlain };
export type Bench = typeof bench;

await loadTexts();
Object.assign(globalThis, { desktopPlatform: { platform: 'linux', locale: 'en', serviceOrigin: location.origin } });
keepStore(buildStore(pageReducers));
createRoot(document.getElementById('root') as HTMLElement).render(
  <Provider store={appStore}>
    <ThemeRoot>
      <div style={{ height: '100vh' }}>
        <ChatColumns>
          <MemoryRouter>
            <ChatMessageList hasPanel />
          </MemoryRouter>
        </ChatColumns>
      </div>
    </ThemeRoot>
  </Provider>,
);
Object.assign(globalThis, { bench });
