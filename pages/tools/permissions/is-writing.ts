/** Whether somebody is in the middle of a text. */
export function isWriting(): boolean {
  const field = document.activeElement;
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) return field.value.trim() !== '';
  return field instanceof HTMLElement && field.isContentEditable && field.textContent.trim() !== '';
}
