import type { ReactNode } from 'react';
import { InfoIcon } from '#pages/icons/app-icons.tsx';
import { IconButton } from '../buttons/IconButton.tsx';
import styles from './SettingRow.module.css';

interface SettingRowProps {
  readonly title: string;
  /** How it is, beside the title. */
  readonly tag?: string;
  /** What the setting does, or what it is set to. */
  readonly text: string;
  /** What else one may want to know, as the hint of an icon beside the title. */
  readonly info?: string;
  /** The control that changes it. */
  readonly children: ReactNode;
}

export function SettingRow({ title, tag, text, info, children }: SettingRowProps) {
  return (
    <li className={styles.row}>
      <div className={styles.words}>
        <p className={styles.title}>
          {title} {tag && <small className={styles.tag}>{tag}</small>}
          {info && (
            <IconButton tip={info} className={styles.info} onClick={() => {}}>
              <InfoIcon size={14} />
            </IconButton>
          )}
        </p>
        <p className={styles.text}>{text}</p>
      </div>
      {children}
    </li>
  );
}
