export const DomTagKind = { TEXT: 'text', OTHER: 'other' } as const;
export type DomTagKind = (typeof DomTagKind)[keyof typeof DomTagKind];

/** Whether an element of a page mainly holds text. */
export function domTagKind(tagName: string): DomTagKind {
  return /^(?:p|span|div|h[1-6])$/i.test(tagName) ? DomTagKind.TEXT : DomTagKind.OTHER;
}
