import type { ComponentType, ReactNode } from 'react';

import { DomTagKindIcons } from './app-icons.tsx';
import { CHAT_MODE_OPTIONS } from './chat-mode-options.ts';
import { connectorLogos } from './connector-logos.tsx';
import { getFileTypeIcon } from './file-type-icons.tsx';
import { fileTypePictures } from './file-type-pictures.tsx';
import styles from './icons.demo.module.css';
import { toolKindIcons } from './tool-kind-icons.tsx';

/** Every icon file, so that a new icon shows up by itself. */
const files = import.meta.glob<Record<string, ComponentType<Record<string, unknown>>>>(
  ['./*-icons.tsx', './*-logos.tsx', './*-pictures.tsx', './*Art.tsx', './*Image.tsx', './*BarsIcon.tsx'],
  { eager: true },
);

/** Second drawings of icons that have two, and icons that need a text. */
const states: Readonly<Record<string, Readonly<Record<string, unknown>>>> = {
  LetterAvatarIcon: { char: 'a' },
  PanelPinIcon: { pined: true },
  SelectionCircleIcon: { checked: true },
  UtilityChevronPairIcon: { expanded: true },
  UtilityExpandArrowsIcon: { isExpanded: true },
  UtilityEyeIcon: { isVisible: true },
};

/** Made for dark pictures. */
const LIGHT_ONLY = new Set(['FullscreenIcon', 'PanelBackChevronIcon']);

const isIcon = (name: string) => /^[A-Z]\w*Icon$/.test(name);
const isPicture = (name: string) => /(?:Picture|Art|Image)$/.test(name);

interface GroupProps {
  readonly title: string;
  readonly children: ReactNode;
}

const Group = ({ title, children }: GroupProps) => (
  <div>
    <h2 className={styles.title}>{title}</h2>
    <div className={styles.group}>{children}</div>
  </div>
);

interface SampleProps {
  readonly name: string;
  readonly children: ReactNode;
}

/** An icon at its own size, then at 16, 20 and 24 px. */
const Sample = ({ name, children }: SampleProps) => (
  <figure className={styles.sample}>
    <div className={LIGHT_ONLY.has(name) ? styles.darkRow : styles.row}>
      <span className={styles.own}>{children}</span>
      <span className={styles.small}>{children}</span>
      <span className={styles.medium}>{children}</span>
      <span className={styles.large}>{children}</span>
    </div>
    <figcaption>{name}</figcaption>
  </figure>
);

const Plain = ({ name, children }: SampleProps) => (
  <figure className={styles.sample}>
    <div className={styles.row}>{children}</div>
    <figcaption>{name}</figcaption>
  </figure>
);

export default function IconsDemo() {
  return (
    <>
      {Object.entries(files).map(([file, exported]) => {
        const names = Object.keys(exported);
        return (
          <Group key={file} title={file.slice(2)}>
            {names.filter(isIcon).map((name) => {
              const Shown = exported[name]!;
              return (
                <Sample key={name} name={name}>
                  <Shown {...(name === 'LetterAvatarIcon' && states[name])} />
                </Sample>
              );
            })}
            {names
              .filter((name) => isIcon(name) && name in states && name !== 'LetterAvatarIcon')
              .map((name) => {
                const Shown = exported[name]!;
                return (
                  <Sample key={name} name={`${name} ${Object.keys(states[name]!).join()}`}>
                    <Shown {...states[name]} />
                  </Sample>
                );
              })}
            {names.filter(isPicture).map((name) => {
              const Shown = exported[name]!;
              return (
                <Plain key={name} name={name}>
                  <Shown />
                </Plain>
              );
            })}
          </Group>
        );
      })}
      <Group title="connectorLogos">
        {Object.entries(connectorLogos).map(([name, Logo]) => (
          <Plain key={name} name={name}>
            {[16, 20, 32, 40].map((size) => (
              <span key={size} className={styles.own} style={{ width: size, height: size }}>
                {Logo && <Logo />}
              </span>
            ))}
          </Plain>
        ))}
      </Group>
      <Group title="fileTypePictures">
        {Object.entries(fileTypePictures).map(([type, picture]) => (
          <Plain key={type} name={type}>
            {picture}
            <span className={styles.big}>{picture}</span>
          </Plain>
        ))}
      </Group>
      <Group title="getFileTypeIcon">
        {['code', 'html', 'music', 'video', 'docx', 'md', 'xls', 'pdf', 'ppt', 'zip', 'txt'].map((type) => {
          const { icon, color } = getFileTypeIcon(type, 24);
          return (
            <Plain key={type} name={type}>
              <span className={styles.tile} style={{ background: color }}>
                {icon}
              </span>
              <span style={{ color }}>{icon}</span>
            </Plain>
          );
        })}
      </Group>
      <Group title="toolKindIcons, DomTagKindIcons, CHAT_MODE_OPTIONS">
        {Object.entries({ ...toolKindIcons, ...DomTagKindIcons }).map(([kind, icon]) => (
          <Plain key={kind} name={kind}>
            {icon}
          </Plain>
        ))}
        {CHAT_MODE_OPTIONS.map(({ type, icon: ModeIcon, labelKey }) => (
          <Plain key={type} name={labelKey}>
            <ModeIcon size={18} />
          </Plain>
        ))}
      </Group>
    </>
  );
}
