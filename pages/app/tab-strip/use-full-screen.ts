import { useEffect, useState } from 'react';

export function useFullScreen(): boolean {
  const [isFullScreen, setIsFullScreen] = useState(false);
  useEffect(() => {
    void desktopAPI.isFullScreen().then((isFull = false) => setIsFullScreen(isFull));
    return desktopAPI.onFullScreenChanged(setIsFullScreen);
  }, []);
  return isFullScreen;
}
