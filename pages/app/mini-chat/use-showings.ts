import { useEffect, useState } from 'react';

/** How often the window has been shown. It is made ahead, and waits for its first use without a session. */
export function useShowings(): number {
  const [showings, setShowings] = useState(0);
  useEffect(() => {
    const unsubscribe = desktopAPI.onMiniChatShown(() => setShowings((count) => count + 1));
    // It may have been shown while this page was loading.
    void desktopAPI.miniChatWasShown().then((wasShown) => wasShown && setShowings((count) => count || 1));
    return unsubscribe;
  }, []);
  return showings;
}
