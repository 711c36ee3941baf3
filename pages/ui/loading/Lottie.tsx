import type { AnimationItem } from 'lottie-web';
import { useEffect, useRef, type CSSProperties } from 'react';
import { usePageCovered } from '#pages/core/covered-page.ts';

export interface LottieProps {
  /** The animation record. */
  readonly data: object;
  readonly play?: boolean;
  readonly style?: CSSProperties;
  /** It fills its place, whatever shape that has. */
  readonly isStretched?: boolean;
}

/** Plays an animation in an endless loop. The player comes with the first one shown. */
export function Lottie({ data, play: isWanted = true, style, isStretched = false }: LottieProps) {
  const isCovered = usePageCovered();
  const play = isWanted && !isCovered;
  const surface = useRef<HTMLDivElement>(null);
  const animation = useRef<AnimationItem>(null);
  const shallPlay = useRef(play);

  useEffect(() => {
    let isGone = false;
    void import('lottie-web/build/player/lottie_light').then(({ default: player }) => {
      if (isGone || !surface.current) return;
      animation.current = player.loadAnimation({
        container: surface.current,
        renderer: 'svg',
        loop: true,
        autoplay: shallPlay.current,
        rendererSettings: isStretched ? { preserveAspectRatio: 'none' } : {},
        // The player writes into the record that it is given.
        animationData: structuredClone(data),
      });
      // Pictures between those of the scene cost as much again, and nobody sees them.
      animation.current.setSubframe(false);
    });
    return () => {
      isGone = true;
      animation.current?.destroy();
      animation.current = null;
    };
  }, [data, isStretched]);

  useEffect(() => {
    shallPlay.current = play;
    if (play) animation.current?.play();
    else animation.current?.pause();
  }, [play]);

  return (
    <div style={style}>
      <div ref={surface} style={isStretched ? { height: '100%' } : undefined} />
    </div>
  );
}
