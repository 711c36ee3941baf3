import { useAppSelector } from '#pages/core/store/hooks.ts';
import { selectHasExperts } from '#pages/core/store/slices/global-slice.ts';
import { HomeExpertsSection } from './HomeExpertsSection.tsx';
import { ScenarioTabs } from './ScenarioTabs.tsx';
import styles from './HomeBottom.module.css';

/** What stands below the composer on the start screen. */
export function HomeBottom() {
  const hasExperts = useAppSelector(selectHasExperts);
  return (
    <div className={styles.bottom}>
      <ScenarioTabs />
      {hasExperts && <HomeExpertsSection />}
    </div>
  );
}
