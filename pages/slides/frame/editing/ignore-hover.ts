/** Cards that jump or grow under the pointer would take their words away from it. What the slide has written stays. */
export function ignoreHover({ styleSheets }: Document): void {
  for (const sheet of styleSheets) {
    // Nobody may look into those of other sites.
    if (!sheet.href) [...sheet.cssRules].forEach(neverHover);
  }
}

function neverHover(rule: CSSRule): void {
  const { selectorText, cssRules } = rule as Partial<CSSStyleRule>;
  if (selectorText?.includes(':hover')) {
    (rule as CSSStyleRule).selectorText = selectorText.replaceAll(':hover', ':not(*)');
  }
  for (const inner of cssRules ?? []) neverHover(inner);
}
