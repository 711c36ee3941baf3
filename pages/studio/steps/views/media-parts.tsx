import type { ReactNode } from 'react';
import { tIn } from '#pages/base/translate.ts';
import { StepPicture } from '../frame/StepPicture.tsx';
import styles from './generated-media.module.css';

interface NamedPartProps {
  readonly name: string;
  readonly children: ReactNode;
}

export function NamedPart({ name, children }: NamedPartProps) {
  return (
    <div className={styles.part}>
      <h3 className={styles.name}>{name}</h3>
      {children}
    </div>
  );
}

interface NamedPictureProps {
  readonly name: string;
  readonly address: string;
  /** What the picture shows, if more is known than its name. */
  readonly alt?: string;
}

export function NamedPicture({ name, address, alt = name }: NamedPictureProps) {
  return (
    <NamedPart name={name}>
      <StepPicture address={address} alt={alt} width={1024} className={styles.picture} />
    </NamedPart>
  );
}

export function Prompt({ text, language }: { readonly text: string; readonly language: string }) {
  return (
    <NamedPart name={tIn(language, 'prompt')}>
      <p className={styles.text}>{text}</p>
    </NamedPart>
  );
}
