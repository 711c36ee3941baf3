import { isMac } from '#pages/core/platform.ts';

export const isSaveKey = ({ key, altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean =>
  key.toLowerCase() === 's' && !altKey && !shiftKey && (isMac() ? metaKey : ctrlKey);
