/**
 * What the user is asked before a call runs. The guard writes it, the prompt shows it, and an answer covers no more than
 * it says. All paths are whole ones, and nothing in it is shortened.
 */
export interface Question {
  title: string;
  /** The question in one sentence, which names paths by their last part. */
  content: string;
  /** The whole text of the command that waits, if it is a command. */
  command?: string;
  /** The folder that the command runs in. */
  folder?: string;
  /** What will be deleted, formatted or changed; or the folders that the call wants to use. */
  paths?: string[];
  /** The single commands that are the reason for the question, as they stand in the text. */
  reasons?: string[];
  /** What the user's consent allows from then on: commands, by name or by their whole text… */
  unauthCmds?: string[];
  /** What "Allow once" allows in their place: the command that is shown, in its folder. */
  onceCmds?: string[];
  /** …and folders. */
  unauthPaths?: string[];
  /** No stored consent would cover this call another time: there is nothing to allow for good. */
  isOnlyForNow?: boolean;
}

/** A question as it is on screen. */
export interface CmdPermissionModalInfo extends Question {
  /** An answer counts for this question only. */
  requestId: number;
  chatId: number;
}
