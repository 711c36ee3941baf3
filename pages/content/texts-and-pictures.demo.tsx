import { useState } from 'react';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ImageGallery } from './pictures/ImageGallery.tsx';
import { LongText } from './long-texts/LongText.tsx';
import { TypewriterText } from './long-texts/TypewriterText.tsx';

const COMMAND = 'npm run build -- --mode production   # 构建 👩‍👩‍👧 the whole application';
const OUTPUT = 'line of output that a command has written, long enough to wrap in a narrow panel\n';
const picture = (colour: string, height: number) =>
  `data:image/svg+xml,%3Csvg%20xmlns='http://www.w3.org/2000/svg'%20width='300'%20height='${height}'%3E%3Crect%20fill='${colour}'%20width='300'%20height='${height}'/%3E%3C/svg%3E`;
const IMAGES = [
  { url: picture('%23a6d1fe', 160), prompt: 'The bay in the morning, seen from the hill' },
  { url: picture('%23fee8da', 240), alt: 'A map' },
  { prompt: 'A cat on the quay' },
  { url: picture('%23027ed8', 120) },
  { url: 'data:image/png,none', prompt: 'A picture that does not load' },
];

/** Texts that are typed out, a long one at rest, and pictures with their prompts. */
export default function TextsAndPicturesDemo() {
  const [round, setRound] = useState(0);
  return (
    <>
      <Button onClick={() => setRound(round + 1)}>Again</Button>
      <DemoStates key={round}>
        <DemoState name="typed">
          <div style={{ width: 300, height: 80 }}>
            <TypewriterText text={COMMAND} speed={30} />
          </div>
        </DemoState>
        <DemoState name="long, typed within three seconds">
          <div style={{ width: 300, height: 200, overflow: 'auto' }}>
            <TypewriterText text={OUTPUT.repeat(2000)} speed={30} enableAnimation={false} />
          </div>
        </DemoState>
        <DemoState name="long, at rest">
          <div style={{ width: 300, height: 200, overflow: 'auto' }}>
            <LongText>{OUTPUT.repeat(20_000)}</LongText>
          </div>
        </DemoState>
        <DemoState name="pictures">
          <div style={{ width: 400 }}>
            <ImageGallery images={IMAGES} />
          </div>
        </DemoState>
        <DemoState name="one picture">
          <div style={{ width: 200 }}>
            <ImageGallery images={IMAGES.slice(0, 1)} />
          </div>
        </DemoState>
      </DemoStates>
    </>
  );
}
