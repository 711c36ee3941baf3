import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import cardsEn from '#service/agent/samples/cards.en.md?raw';
import cardsZh from '#service/agent/samples/cards.zh.md?raw';
import formEn from '#service/agent/samples/form.en.md?raw';
import formZh from '#service/agent/samples/form.zh.md?raw';
import type { ChatForms } from '../chat-surroundings.ts';
import { ChatIdProvider } from '../ChatIdProvider.tsx';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';

const picture = (colour: string) =>
  `data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='300' height='160'%3E%3Cpath fill='%23${colour}' d='M0 0h300v160H0z'/%3E%3C/svg%3E`;
const DESIGNS = ['a6d1fe', 'fee8da', '027ed8'].map(
  (colour, place) =>
    `<genui-box><genui-image src="${picture(colour)}" alt="Design ${place + 1}"></genui-image><genui-title size="xs">Design ${place + 1}</genui-title><genui-text size="sm">Calm, with much room</genui-text><genui-tag color="blue">new</genui-tag></genui-box>`,
);
const stepCard = (count: number) =>
  `<genui-stepcard title="Choose a look">${DESIGNS.slice(0, count).join('')}</genui-stepcard>`;

const forms = (answer?: string): ChatForms => ({
  subscribe: () => () => {},
  findAnswer: (_msgId, isAnswer) => (answer !== undefined && isAnswer(answer) ? answer : undefined),
  send(_chatId, text) {
    console.info(text);
    return Promise.resolve(true);
  },
});

/** What the agent can write into its answers beside text. */
export default function WidgetsDemo() {
  const [cards, form] = isChineseLanguage(getLanguage()) ? [cardsZh, formZh] : [cardsEn, formEn];
  const [firstField = ''] = /(?<=<genui-radio-group name=")[^"]+/.exec(form) ?? [];
  const [firstOption = ''] = /(?<=<genui-radio value=")[^"]+/.exec(form) ?? [];
  const states: readonly [name: string, text: string, forms?: ChatForms, isStreaming?: boolean][] = [
    ['cards, tabs and steps', cards],
    ['one step', stepCard(1)],
    ['two steps', stepCard(2)],
    ['more steps', stepCard(3)],
    ['a step that arrives', '<genui-stepcard title="Choose a look">', undefined, true],
    ['a form', form, forms()],
    ['a form that was answered', form, forms(`${firstField}: ${firstOption}`)],
    ['a form in a chat that is closed', form],
  ];
  return (
    <DemoStates>
      {states.map(([name, text, answers, isStreaming], index) => (
        <DemoState key={name} name={name}>
          <ChatIdProvider chatId={7} forms={answers}>
            <div style={{ width: 500 }}>
              <MessageMarkdown msg_id={index} isStreaming={isStreaming}>
                {text}
              </MessageMarkdown>
            </div>
          </ChatIdProvider>
        </DemoState>
      ))}
    </DemoStates>
  );
}
