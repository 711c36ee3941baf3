import clsx from 'clsx';
import { useRef, useState } from 'react';
import type { ChatSceneTab, ScenarioItem } from '#contract/records/agent-config.ts';
import { t } from '#pages/base/translate.ts';
import { AROUND_COMPOSER } from '#pages/conversation/composer/use-caret-home.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { scenarioPicture } from './scenario-picture.ts';
import styles from './ScenarioTabs.module.css';

interface ExampleProps {
  readonly item: ScenarioItem;
  readonly onSelect: () => void;
}

/** The examples of a scenario; the chosen one is written into the prompt box. */
export default function ScenarioTabContent({ tab }: { readonly tab: ChatSceneTab }) {
  const dispatch = useAppDispatch();
  const examples = EXAMPLES[tab.type ?? ''];
  if (!examples) return null;
  const { Example, isShown, className } = examples;
  return (
    <ul className={className} {...AROUND_COMPOSER}>
      {tab.data?.filter(isShown).map((item, index) => (
        <li key={index}>
          <Example
            item={item}
            onSelect={() => dispatch(globalActions.setSelectedChatScene({ tab, prompt: item.prompt }))}
          />
        </li>
      ))}
    </ul>
  );
}

function PromptExample({ item, onSelect }: ExampleProps) {
  return (
    <button type="button" className={styles.prompt} onClick={onSelect}>
      <span className={styles.line}>{item.prompt}</span>
      <ChevronRightIcon />
    </button>
  );
}

function PictureExample({ item, onSelect }: ExampleProps) {
  return (
    <div className={styles.card}>
      <img className={styles.media} src={scenarioPicture(item.imgUrl ?? '')} alt="" />
      <button type="button" className={styles.choose} onClick={onSelect}>
        <span className={styles.line}>{item.prompt}</span>
      </button>
    </div>
  );
}

/** The clip plays while somebody points at it. */
function VideoExample({ item, onSelect }: ExampleProps) {
  const clip = useRef<HTMLVideoElement>(null);
  // A clip that can't be loaded stays still.
  const play = () => void clip.current?.play().catch(() => {});
  const pause = () => clip.current?.pause();
  return (
    <div className={styles.card}>
      <video ref={clip} className={styles.media} src={item.videoUrl} muted loop playsInline disablePictureInPicture />
      <button
        type="button"
        className={styles.choose}
        onClick={onSelect}
        onPointerEnter={play}
        onPointerLeave={pause}
        onFocus={play}
        onBlur={pause}
      >
        <span className={styles.line}>{item.prompt}</span>
      </button>
    </div>
  );
}

function SlideExample({ item, onSelect }: ExampleProps) {
  const slides = item.pptImages ?? [];
  const [place, setPlace] = useState(0);
  const step = (by: number) => setPlace((place + by + slides.length) % slides.length);
  return (
    <div className={styles.card}>
      <img className={styles.media} src={scenarioPicture(slides[place] ?? '')} alt="" />
      <button type="button" className={styles.choose} onClick={onSelect}>
        <span className={styles.line}>{item.prompt}</span>
      </button>
      {slides.length > 1 && (
        <>
          <button
            type="button"
            className={clsx(styles.step, styles.previous)}
            aria-label={t('previous_slide')}
            onClick={() => step(-1)}
          >
            <ChevronRightIcon />
          </button>
          <button
            type="button"
            className={clsx(styles.step, styles.next)}
            aria-label={t('next_slide')}
            onClick={() => step(1)}
          >
            <ChevronRightIcon />
          </button>
        </>
      )}
    </div>
  );
}

const PROMPTS = { Example: PromptExample, isShown: () => true, className: styles.prompts };
const PICTURES = {
  Example: PictureExample,
  isShown: ({ imgUrl }: ScenarioItem) => Boolean(imgUrl),
  className: styles.grid,
};

/** By the type of the scenario; a type that this build does not know shows nothing. */
const EXAMPLES: Readonly<Partial<Record<string, typeof PROMPTS | typeof PICTURES>>> = {
  schedule: PROMPTS,
  research: PROMPTS,
  education: PROMPTS,
  image: PICTURES,
  website: PICTURES,
  video: { ...PICTURES, Example: VideoExample, isShown: ({ videoUrl }) => Boolean(videoUrl) },
  ppt: { ...PICTURES, Example: SlideExample, isShown: ({ pptImages }) => Boolean(pptImages?.length) },
};
