import { Lottie } from './Lottie.tsx';
import { PULSING_DOTS } from './pulsing-dots.ts';
import { useThemeMode } from './use-theme-mode.ts';

/** The mark of a working agent. */
export function LottieDotsLoader() {
  const { isDark } = useThemeMode();
  return <Lottie data={isDark ? PULSING_DOTS.white : PULSING_DOTS.black} style={{ width: 48, padding: '1px 0' }} />;
}
