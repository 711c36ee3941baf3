import { HomeExpertsSection } from './HomeExpertsSection.tsx';
import { ScenarioTabs } from './ScenarioTabs.tsx';
import styles from './HomeBottom.module.css';

/** What stands below the composer on the start screen. */
export function HomeBottom() {
  return (
    <div className={styles.bottom}>
      <ScenarioTabs />
      <HomeExpertsSection />
    </div>
  );
}
