/** Nobody can take back a click or a sent text: whoever begins one notes it for the page that comes after a reload. */
const keyOf = (callId: string) => `begun_browser_call/${callId}`;

export const noteBegun = (callId: string): void => localStorage.setItem(keyOf(callId), '');
export const wasBegun = (callId: string): boolean => localStorage.getItem(keyOf(callId)) !== null;
export const forgetBegun = (callId: string): void => localStorage.removeItem(keyOf(callId));
