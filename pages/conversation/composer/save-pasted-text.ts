import { saveTextToWorkspace } from '#pages/core/files/workspace-files.ts';
import { asWrittenFile } from '#pages/core/uploads/upload-file-info.ts';

const FOLDER = 'pasted-texts';

/** Writes a text into the user's working folder. Nothing when it cannot be written. */
export async function savePastedText(text: string): Promise<File | undefined> {
  try {
    const name = await findFreeName();
    const path = await saveTextToWorkspace(text, name, FOLDER);
    return path ? asWrittenFile(new File([text], name, { type: 'text/plain' }), path) : undefined;
  } catch (error) {
    console.error('Failed to convert pasted text to file:', error);
    return undefined;
  }
}

/** For a task whose files all go to the service. */
export const pastedTextFile = (text: string): File => new File([text], `${nameOfNow()}.txt`, { type: 'text/plain' });

const nameOfNow = () =>
  `pasted-text-${new Date().toISOString().slice(0, 'yyyy-mm-ddThh:mm:ss'.length).replaceAll(':', '-')}`;

/** Names of texts that may not be written yet. */
const given = new Set<string>();

async function findFreeName(): Promise<string> {
  const { workingDirectory } = await desktopAPI.getDesktopConfig();
  const { items } = await fileToolAPI.list({ path: `${workingDirectory}/${FOLDER}`, for_user: true });
  const isTaken = (name: string) => given.has(name) || items.some((item) => item.name === name);

  const start = nameOfNow();
  let name = `${start}.txt`;
  for (let count = 2; isTaken(name); count += 1) name = `${start}-${count}.txt`;
  given.add(name);
  return name;
}
