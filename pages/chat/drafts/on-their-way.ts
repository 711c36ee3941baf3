import { STANDARD_TIMEOUT } from '#pages/core/api/send-request.ts';
import { readStoredJson, storedKeys, unsentKey } from '#pages/core/storage-keys.ts';
import { holdLock } from '#pages/core/hold-lock.ts';
import { getTabDeviceId } from '#pages/core/sign-in/device-ids.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { claimNewChat } from '../sending/claim-new-chat.ts';
import { findSent } from '../sending/find-sent.ts';
import type { SentMessage } from '../sending/post-message.ts';
import { lookForArrivals, whenPushed } from '../sending/pushed-arrival.ts';
import type { SendingMessage } from '../sending/send-message.ts';
import { draftOwner, INSTRUCTIONS, keepUnsent, readEntry } from './draft-entries.ts';
import { takeLeftInstructions } from './left-instructions.ts';
import { addToDraft, draftText, moveDraft, openLeftDraft, subscribeDrafts, takeFromDraft } from './drafts.ts';

/** A message that has left its draft and isn't answered yet. A page that ends now must not take it along. */
export interface MessageOnItsWay extends SendingMessage {
  readonly draft: string;
  /** Where the user goes on writing meanwhile. */
  readonly nextDraft: string;
}

const keyStart = () => `${unsentKey(draftOwner())}sending/`;

interface StoredMessage extends MessageOnItsWay {
  /** Names the lock of the page that sends it. */
  readonly page: string;
  readonly tab: string;
}

/** Held for as long as this page lives: until then its messages are in good hands. */
const page = `page/${crypto.randomUUID()}`;
holdLock(page);

/** Keeps the message until the returned function is called. */
export function keepOnItsWay({ files, ...message }: MessageOnItsWay): () => void {
  const key = `${keyStart()}${crypto.randomUUID()}`;
  const stored = files.map(({ file: _file, ...info }) => info);
  keepUnsent(key, { ...message, files: stored, page, tab: getTabDeviceId() } satisfies StoredMessage);
  return () => localStorage.removeItem(key);
}

const messageAt = (key: string) => readStoredJson(key) as StoredMessage | undefined;

/** What waits for a chat that has got its id is kept with that: nobody finds the old name after this page. */
export function keepWithChat(draft: string, chat: string): void {
  for (const key of storedKeys(keyStart())) {
    const message = messageAt(key);
    if (message?.draft === draft) keepUnsent(key, { ...message, draft: chat, nextDraft: chat });
  }
}

/** The message that has begun a chat took the instructions along that stood in its tab; the next one has none of them. */
function dropGivenInstructions({ chatId, tab, sentAt }: StoredMessage): void {
  const { savedAt = Infinity } = readEntry(INSTRUCTIONS) ?? {};
  if (chatId || tab !== getTabDeviceId() || savedAt > sentAt) return;
  appStore.dispatch(projectDraftActions.updateProjectDraft({ instructions: '' }));
}

/**
 * Its request outlives the page and the connection: the service may take the message only now, which then stands in its
 * chat. Answers when it has; `onTaken` hears of it if the message left the draft for that.
 */
export async function takeIfItArrives(message: MessageOnItsWay, onTaken?: (sent: SentMessage) => void): Promise<void> {
  // Once it was sent or deleted, the same words in the box are another message.
  let hasLeftBox = false;
  const stopFollowing = subscribeDrafts(() => {
    hasLeftBox ||= !draftText(message.draft).includes(message.text);
  });
  const timeIsUp = new Promise<void>((over) => setTimeout(over, STANDARD_TIMEOUT));
  void timeIsUp.then(stopFollowing);
  const arrival = whenPushed(message, timeIsUp);
  lookForArrivals();
  const sent = await arrival;
  if (!message.chatId) claimNewChat(sent);
  // A message that the user has begun to change is another one, too.
  const isAsItWas = `${draftText(message.draft)}\n\n`.startsWith(`${message.text}\n\n`);
  if (!isAsItWas || hasLeftBox) return;
  takeFromDraft(message.draft, message);
  onTaken?.(sent);
}

/** Finds out what became of messages whose pages have ended. Those that never arrived go back to their drafts. */
export function settleLostMessages(isOurs: (draft: string) => boolean): void {
  const sentAt = (key: string) => messageAt(key)?.sentAt ?? 0;
  // Its time became that of its turn when it had waited: what still waits is newer all the same.
  const isWaiting = (key: string) => Number(messageAt(key)?.isWaiting ?? false);
  // What comes back stands in front: the newest first, so that all are in their order.
  const keys = storedKeys(keyStart()).toSorted((a, b) => isWaiting(b) - isWaiting(a) || sentAt(b) - sentAt(a));
  for (const key of keys) {
    const read = () => messageAt(key);
    void navigator.locks.request(read()?.page ?? key, async () => {
      const message = read();
      if (!message || !isOurs(message.draft)) return;
      const sent = message.isWaiting ? undefined : await findSent(message);
      // What was typed behind it is taken over first: later the draft would no longer be empty.
      if (!sent) await openLeftDraft(message.draft);
      localStorage.removeItem(key);
      if (sent) {
        if (!message.chatId) claimNewChat(sent);
        dropGivenInstructions(message);
      } else {
        addToDraft(message.draft, message);
        if (!message.chatId) takeLeftInstructions(message.tab);
        if (!message.isWaiting) void takeIfItArrives(message).then(() => dropGivenInstructions(message));
      }
      if (message.nextDraft === message.draft) return;
      await openLeftDraft(message.nextDraft);
      moveDraft(message.nextDraft, sent ? String(sent.chat_id) : message.draft);
    });
  }
}
