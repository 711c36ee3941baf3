/** Waits for the font that the pages bring for Linux, so that the first texts stand still. */
export async function loadFont(): Promise<void> {
  if (navigator.userAgent.includes('Linux')) await document.fonts.load("1em 'Inter Variable'");
}
