/** Colours, titles and moves of the cursor, which programs write for a terminal. */
// oxlint-disable-next-line no-control-regex -- they begin with a control character
const CONTROL_SEQUENCE = /\x1b(?:\[[0-?]*[ -/]*[@-~]?|\][^\x07\x1b]*(?:\x07|\x1b\\)?|[ -/]*[0-~])/g;

/** What a program wrote, as it stands in the end: a line that is written over, like a progress bar, has its last text. */
export function readTerminalText(text: string): string {
  const plain = text.includes('\x1b') ? text.replace(CONTROL_SEQUENCE, '') : text;
  if (!plain.includes('\r')) return plain;
  return plain
    .replace(/\r+\n/g, '\n')
    .split('\n')
    .map((line) => line.slice(line.lastIndexOf('\r', line.length - 2) + 1))
    .join('\n');
}
