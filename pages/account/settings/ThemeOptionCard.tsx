import type { ReactNode } from 'react';
import styles from './ThemeOptionCard.module.css';

interface ThemeOptionCardProps {
  readonly icon: ReactNode;
  readonly label: string;
  readonly sample: ReactNode;
  readonly isSelected: boolean;
  readonly onClick: () => void;
}

export function ThemeOptionCard({ icon, label, sample, isSelected, onClick }: ThemeOptionCardProps) {
  return (
    <label className={styles.card}>
      <input type="radio" name="theme" className={styles.choice} checked={isSelected} onChange={onClick} />
      <span className={styles.sample}>{sample}</span>
      <span className={styles.name}>
        {icon}
        {label}
      </span>
    </label>
  );
}
