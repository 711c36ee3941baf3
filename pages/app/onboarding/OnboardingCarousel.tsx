import { useRef, useState } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { isWindows } from '#pages/core/platform.ts';
import { toast } from '#pages/core/toast.ts';
import { BackArrowIcon } from '#pages/icons/navigation-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './OnboardingCarousel.module.css';

interface OnboardingSlide {
  readonly image: string;
  readonly title: TextKey;
  readonly description: TextKey;
}

const region = __BUILD_LOCALE__ === 'zh' ? '_cn' : '';

const slides = (): readonly OnboardingSlide[] => [
  {
    image: `pic_1${region}`,
    title: 'onboarding_local_files_title',
    description: 'onboarding_local_files_desc',
  },
  {
    image: `pic_2${region}`,
    title: 'onboarding_web_automation_title',
    description: 'onboarding_web_automation_desc',
  },
  {
    image: isWindows() ? 'pic_windows' : 'pic_3',
    title: 'onboarding_small_window_title',
    description: 'onboarding_small_window_desc',
  },
];

/** What the application can do, told once at the first start. */
export function OnboardingCarousel({ onComplete }: { readonly onComplete: () => void }) {
  const [allSlides] = useState(slides);
  const [index, setIndex] = useState(0);
  const isCompleting = useRef(false);
  const slide = allSlides[index];
  const isLast = index === allSlides.length - 1;

  const complete = async () => {
    if (isCompleting.current) return;
    isCompleting.current = true;
    try {
      await desktopAPI.setLocalStorageConfig({ isOnboardingCompleted: true });
      onComplete();
    } catch (error) {
      console.error('Failed to complete the onboarding:', error);
      toast.error(t('unexpected_error'));
      isCompleting.current = false;
    }
  };

  return (
    <main className={styles.screen}>
      <div className={styles.pictures}>
        {allSlides.map(({ image }, at) => (
          <img
            key={image}
            src={`/assets/img/${image}.png`}
            alt=""
            draggable={false}
            fetchPriority={at === 0 ? 'high' : 'low'}
            className={at === index ? styles.shown : styles.picture}
          />
        ))}
      </div>
      <div className={styles.side}>
        {index > 0 && (
          <button type="button" className={styles.back} aria-label={t('go_back')} onClick={() => setIndex(index - 1)}>
            <BackArrowIcon />
          </button>
        )}
        {slide && (
          <div className={styles.column}>
            <div aria-live="polite">
              <div key={index} className={styles.words}>
                <h1 className={styles.title}>{t(slide.title)}</h1>
                <p className={styles.description}>{t(slide.description)}</p>
              </div>
            </div>
            <div className={styles.dots} aria-hidden>
              {allSlides.map(({ image }, at) => (
                <span key={image} className={at === index ? styles.current : undefined} />
              ))}
            </div>
            <Button variant="black" onClick={() => (isLast ? void complete() : setIndex(index + 1))}>
              {t(isLast ? 'onboarding_btn_get_started' : 'onboarding_btn_next')}
            </Button>
            <button type="button" className={styles.skip} onClick={() => void complete()}>
              {t('onboarding_btn_skip')}
            </button>
          </div>
        )}
      </div>
    </main>
  );
}
