/** The web addresses in a text. Punctuation that ends a sentence stays part of an address. */
export function extractUrls(text: string): string[] {
  return text.match(/https?:\/\/[^\s<>"{}|\\^`[\]]+/gi) ?? [];
}
