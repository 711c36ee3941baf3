import { useEffect, useLayoutEffect, useState } from 'react';
import { closeOpenMenus } from '../menus/open-menus.ts';
import { holdOpenDialog } from './open-dialogs.ts';

const CLOSING_TIME = 250;

/** Whether a dialog is to be drawn: it stays for a moment after closing. While drawn it counts as an open dialog. */
export function useDialogPresence(open: boolean): boolean {
  const [isShown, setIsShown] = useState(open);
  if (open && !isShown) setIsShown(true);

  useEffect(() => {
    if (open || !isShown) return;
    const timer = setTimeout(() => setIsShown(false), CLOSING_TIME);
    return () => clearTimeout(timer);
  }, [open, isShown]);

  useLayoutEffect(() => {
    if (!isShown) return undefined;
    closeOpenMenus();
    return holdOpenDialog();
  }, [isShown]);

  return isShown;
}
