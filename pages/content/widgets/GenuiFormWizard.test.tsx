import { act, render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { appStore } from '#pages/core/store/app-store.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import type { ChatForms } from '../chat-surroundings.ts';
import { ChatIdProvider } from '../ChatIdProvider.tsx';
import { markdownLibrary } from '../markdown/load-markdown.ts';
import { MessageMarkdown } from '../markdown/MessageMarkdown.tsx';
import './form-widgets.ts';

const FORM = `<genui-form-wizard title="Trip">
<genui-form-page title="When">
<genui-radio-group name="Season"><genui-radio value="Spring">Soon</genui-radio><genui-radio value="Summer">Later</genui-radio></genui-radio-group>
</genui-form-page>
<genui-form-page title="What">
<genui-checkbox-group name="Sights"><genui-checkbox value="Museum">Museum</genui-checkbox><genui-checkbox value="Market">Market</genui-checkbox></genui-checkbox-group>
<genui-textarea name="Wishes"></genui-textarea>
</genui-form-page>
</genui-form-wizard>`;

/** A chat as forms know it. */
class Chat implements ChatForms {
  answer?: string;
  readonly send = vi.fn(async () => true);
  #tell = () => {};
  readonly subscribe = (listener: () => void) => {
    this.#tell = listener;
    return () => {};
  };
  readonly findAnswer = (_msgId: number, isAnswer: (text: string) => boolean) =>
    this.answer !== undefined && isAnswer(this.answer) ? this.answer : undefined;
  show(answer?: string) {
    this.answer = answer;
    act(() => this.#tell());
  }
}

let chat: Chat;
let msgId = 0;
const draw = (text: string, isStreaming = false, forms: ChatForms | undefined = chat) => (
  <ChatIdProvider chatId={7} forms={forms}>
    <MessageMarkdown msg_id={msgId} isStreaming={isStreaming}>
      {text}
    </MessageMarkdown>
  </ChatIdProvider>
);
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

const signIn = (realUserID: string) => appStore.dispatch(userActions.login({ userID: realUserID, realUserID }));

beforeAll(() => markdownLibrary.load());
beforeEach(() => {
  openPage(new ScriptedShell().answerRest({ success: true }).globals());
  signIn('ada');
  chat = new Chat();
  msgId += 1;
});

test('answers go out as one message; the form locks when it stands in the chat, and opens if it is refused', async () => {
  render(draw(FORM));
  await userEvent.click(await screen.findByRole('radio', { name: 'Later' }));
  await press('Next');
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Market' }));
  await userEvent.click(screen.getByRole('checkbox', { name: 'Museum' }));
  await userEvent.type(screen.getByRole('textbox', { name: 'Wishes' }), 'Fish{Enter}and chips');
  const text = 'Season: Summer\nSights: Market, Museum\nWishes: Fish\nand chips';
  await userEvent.hover(screen.getByRole('button', { name: 'Submit' }));
  await waitFor(() => expect(screen.getByRole('tooltip').textContent).toBe(text));
  await press('Submit');
  await waitFor(() => expect(chat.send.mock.calls).toEqual([[7, text]]));
  expect(screen.getByRole('textbox', { name: 'Wishes' })).toBeEnabled();
  chat.show(text);
  expect(screen.getByRole('button', { name: 'Submitted' })).toBeVisible();
  expect(screen.getByRole('textbox', { name: 'Wishes' })).toBeDisabled();
  chat.show();
  expect(screen.getByRole('textbox', { name: 'Wishes' })).toHaveValue('Fish\nand chips');
  expect(screen.getByRole('textbox', { name: 'Wishes' })).toBeEnabled();
});

test('a form keeps its answers while its message grows, and waits for its end', async () => {
  const half = FORM.slice(0, FORM.indexOf('<genui-form-page title="What">'));
  const message = render(draw(half, true));
  await userEvent.click(await screen.findByRole('radio', { name: 'Soon' }));
  message.rerender(draw(FORM, true));
  await press('Next');
  expect(await screen.findByRole('button', { name: 'Submit' })).toHaveAttribute('aria-disabled', 'true');
  message.rerender(draw(`${FORM}\n\nTell me.`));
  await press('Submit');
  await waitFor(() => expect(chat.send.mock.calls).toEqual([[7, 'Season: Spring']]));
});

test('a form that was answered shows the answers; one that nobody can answer is locked', async () => {
  chat.answer = 'Sights: Museum';
  const message = render(draw(FORM));
  expect(await screen.findByRole('radio', { name: 'Soon' })).toBeDisabled();
  await press('2 / 2');
  expect(screen.getByRole('checkbox', { name: 'Museum' })).toBeChecked();
  expect(screen.getByRole('checkbox', { name: 'Market' })).not.toBeChecked();
  message.unmount();
  render(
    <ChatIdProvider chatId={7}>
      <MessageMarkdown msg_id={msgId}>{FORM}</MessageMarkdown>
    </ChatIdProvider>,
  );
  expect(await screen.findByRole('radio', { name: 'Soon' })).toBeDisabled();
});

test('without answers there is nothing to send', async () => {
  const message = render(draw(FORM));
  await press('Next');
  await press('Submit');
  // A click that still waits for a second one counts when its button goes.
  message.unmount();
  expect(chat.send).not.toHaveBeenCalled();
});

test('two forms of one message keep what was typed into them, each its own', async () => {
  const form = (name: string) =>
    `<genui-form-wizard><genui-form-page><genui-input name="${name}"></genui-input></genui-form-page></genui-form-wizard>`;
  const text = `${form('Town')}\n\n${form('Street')}`;
  const message = render(draw(text));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Town' }), 'Galway');
  await userEvent.type(screen.getByRole('textbox', { name: 'Street' }), 'Quay');
  message.unmount();
  render(draw(text));
  expect(await screen.findByRole('textbox', { name: 'Town' })).toHaveValue('Galway');
  expect(screen.getByRole('textbox', { name: 'Street' })).toHaveValue('Quay');
});

test('a reload takes no answers along but secrets, and nobody else sees them', async () => {
  const form = `<genui-form-wizard><genui-form-page>${['Town', 'Password']
    .map((name) => `<genui-input name="${name}"></genui-input>`)
    .join('')}</genui-form-page></genui-form-wizard>`;
  const field = (name: string) => screen.findByRole('textbox', { name });
  const written = () => JSON.stringify(Object.entries(localStorage));
  const message = render(draw(form));
  await userEvent.type(await field('Town'), 'Galway');
  await userEvent.type(await field('Password'), 'Mackerel');
  message.unmount();
  expect(written()).toContain('Galway');
  expect(written()).not.toContain('Mackerel');

  signIn('dana');
  const others = render(draw(form));
  expect(await field('Town')).toHaveValue('');
  others.unmount();
  signIn('ada');

  // What is still on its way can be lost as well.
  chat.send.mockReturnValue(new Promise(() => {}));
  render(draw(form));
  expect(await field('Town')).toHaveValue('Galway');
  await press('Submit');
  await waitFor(() => expect(chat.send).toHaveBeenCalled());
  chat.show('Town: Galway');
  expect(written()).toContain('Galway');
});
