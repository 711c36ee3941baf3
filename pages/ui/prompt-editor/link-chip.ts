import { t } from '#pages/base/translate.ts';
import './link-chip.css';

const CHIP = 'rich-text-link-chip';

/** An address in the prompt, drawn as a pill with a cross that removes it. */
export function createLinkChip(href: string): HTMLElement {
  const chip = document.createElement('span');
  chip.className = CHIP;
  const link = document.createElement('a');
  Object.assign(link, { href, title: href, textContent: href, target: '_blank', rel: 'noopener noreferrer' });
  link.tabIndex = -1;
  link.draggable = false;
  const cross = document.createElement('button');
  cross.type = 'button';
  cross.tabIndex = -1;
  cross.ariaLabel = t('delete');
  chip.append(link, cross);
  return chip;
}

/** The chip under the pointer, and whether it is about to be removed. */
export function findLinkChip({ target }: Event): { chip: HTMLElement; href: string; isCross: boolean } | undefined {
  const chip = target instanceof Element ? target.closest<HTMLElement>(`.${CHIP}`) : undefined;
  if (!chip) return undefined;
  const isCross = (target as Element).closest('button') !== null;
  return { chip, isCross, href: chip.querySelector('a')?.getAttribute('href') ?? '' };
}
