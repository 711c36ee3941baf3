import createPurifier from 'dompurify';
import { useMemo, type MouseEvent } from 'react';
import { openUrl } from '#pages/core/open-url.ts';
import { safeStyle } from '../markdown/safe-style.ts';

interface SafeMarkupProps {
  readonly markup: string;
  /** A drawing keeps nothing but its shapes. */
  readonly isDrawing?: boolean;
  readonly className?: string;
}

const purifier = createPurifier(window);
purifier.addHook('uponSanitizeAttribute', (element, data) => {
  const { attrName: name, attrValue: value } = data;
  if (name === 'style') data.attrValue = safeStyle(value);
  const isReference = /^(?:xlink:)?href$/.test(name) && element.nodeName.toLowerCase() !== 'a';
  // Whatever else a drawing refers to would be loaded.
  if ((isReference && !value.startsWith('#')) || /url\(\s*(?!\s*['"]?#)/i.test(value)) data.keepAttr = false;
});

const LOADING = ['image', 'feImage', 'style', 'link', 'source', 'video', 'audio', 'track'];
const DRAWING = { USE_PROFILES: { svg: true, svgFilters: true }, FORBID_TAGS: [...LOADING, 'a'] };
const TEXT = {
  USE_PROFILES: { html: true, svg: true },
  FORBID_TAGS: [...LOADING, 'form', 'input', 'button', 'textarea', 'select'],
};

/** Markup of the service's configuration, without what could run or be filled in. Only texts load pictures. */
export default function SafeMarkup({ markup, isDrawing = false, className }: SafeMarkupProps) {
  const clean = useMemo(() => purifier.sanitize(markup, isDrawing ? DRAWING : TEXT), [markup, isDrawing]);
  const openLink = (event: MouseEvent) => {
    const link = (event.target as Element).closest('a');
    if (!link) return;
    event.preventDefault();
    openUrl(link.getAttribute('href') ?? '');
  };
  return (
    <div
      role="presentation"
      aria-hidden={isDrawing}
      className={className}
      onClick={openLink}
      dangerouslySetInnerHTML={{ __html: clean }}
    />
  );
}
