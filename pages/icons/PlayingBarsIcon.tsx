import { type Sized, Icon } from './Icon.tsx';
import styles from './PlayingBarsIcon.module.css';

/** Marks the track that is playing. */
export const PlayingBarsIcon = ({ size = 20 }: Sized) => (
  <Icon box={20} size={size}>
    {['M5 5v14', 'M12 5v14', 'M19 5v14'].map((bar) => (
      <path key={bar} d={bar} className={styles.bar} />
    ))}
  </Icon>
);
