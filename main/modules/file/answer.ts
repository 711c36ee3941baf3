import type { FileAnswer } from '#contract/bridge/file.ts';
import { messageOf } from '#main/utils/message-of.ts';

type Fields<Answer extends FileAnswer> = Omit<Answer, keyof FileAnswer>;

/** What a failed operation can still tell beside the reason. */
export class FileFailure extends Error {
  readonly fields: object;

  constructor(message: string, fields: object = {}) {
    super(message);
    this.fields = fields;
  }
}

/** Does the work of one file operation and answers it. A failure is an answer too, with the fields that stand for nothing. */
export async function answer<Answer extends FileAnswer>(
  nothing: Fields<Answer>,
  work: () => Promise<Fields<Answer>>,
): Promise<Answer> {
  const startTime = Date.now();
  const withTime = (fields: object) => ({ ...fields, duration: Date.now() - startTime }) as Answer;
  try {
    return withTime({ success: true, ...(await work()) });
  } catch (error) {
    const reason = messageOf(error);
    return withTime({ success: false, error: reason, ...nothing, ...(error instanceof FileFailure && error.fields) });
  }
}

/** Agents leave arguments out, too, and mend what they hear the name of. */
export function mustBeText(text: unknown, name: string): asserts text is string {
  if (typeof text !== 'string') throw new FileFailure(`${name} is ${text === undefined ? 'missing' : 'not a text'}`);
}
