import { onRunEnd } from '#pages/chat/events/run-end.ts';

/**
 * "Stop" ends what the agent runs on this machine, whoever pressed it. The shell knows the commands of a chat, also those
 * that another page started, or this one before it was loaded anew.
 */
export const stopCommandsWithTheirRun = () =>
  onRunEnd((chatId, end) => {
    if (end === 'stopped by the user') void bashToolAPI.stopChat(chatId);
  });
