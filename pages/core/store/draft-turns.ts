/**
 * The draft of an expert is read and written as a whole, by several tabs too: one after the other, so that nobody puts
 * back what another one has just changed.
 */
export const inTurn = async <Result>(chatId: number, work: () => Promise<Result>): Promise<Result> =>
  navigator.locks.request(`expert-draft/${chatId}`, work);
