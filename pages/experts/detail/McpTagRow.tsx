import clsx from 'clsx';
import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { ConfiguredCheckIcon, PendingRingIcon } from '#pages/icons/app-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import styles from './McpTagRow.module.css';

interface McpTag {
  readonly name: string;
  readonly icon?: ReactNode;
  /** Whether this one is set up; only a tag with a click of its own tells. */
  readonly isConfigured?: boolean;
  readonly onClick?: () => void;
}

interface McpTagRowProps {
  readonly typeName: string;
  readonly tags?: readonly McpTag[];
  readonly isConfigured?: boolean;
  /** Opens what sets up the whole row; tags of such a row have no clicks of their own. */
  readonly onClick?: () => void;
}

/** One kind of thing that has to be set up: whether it is, and what belongs to it. */
export function McpTagRow({ typeName, tags = [], isConfigured = false, onClick }: McpTagRowProps) {
  const content = (
    <>
      <State isConfigured={isConfigured} />
      <span>{typeName}</span>
      {tags.map((tag, index) => (
        <Tag key={`${index} ${tag.name}`} {...tag} />
      ))}
      {onClick && <ChevronRightIcon />}
    </>
  );
  return onClick ? (
    <button type="button" className={clsx(styles.row, styles.clickable)} onClick={onClick}>
      {content}
    </button>
  ) : (
    <div className={styles.row}>{content}</div>
  );
}

function Tag({ name, icon, isConfigured, onClick }: McpTag) {
  const content = (
    <>
      {icon}
      <span className={styles.name}>{name}</span>
    </>
  );
  if (!onClick) return <span className={styles.tag}>{content}</span>;
  return (
    <button type="button" className={clsx(styles.tag, styles.clickable)} onClick={onClick}>
      {content}
      {isConfigured ? <State isConfigured /> : <ChevronRightIcon />}
    </button>
  );
}

function State({ isConfigured }: { readonly isConfigured: boolean }) {
  const Icon = isConfigured ? ConfiguredCheckIcon : PendingRingIcon;
  return (
    <>
      <Icon />
      <span className={styles.spoken}>{t(isConfigured ? 'expert_part_configured' : 'expert_part_missing')}</span>
    </>
  );
}
