import { answerOf, PageDatabase } from '../page-database.ts';

// What was pasted lies nowhere but in the page. Until it has been uploaded it is kept for the page after a reload.

const FILES = 'files';
const database = new PageDatabase('uploads', 1, [FILES]);

const logFailure = (error: unknown) => console.error('Failed to keep a file:', error);

export const keepFile = (uuid: string, file: File): Promise<void> =>
  database.write((store) => store(FILES).put(file, uuid)).catch(logFailure);

export const dropKeptFile = (uuid: string): Promise<void> =>
  database.write((store) => store(FILES).delete(uuid)).catch(logFailure);

export const dropKeptFiles = (): Promise<void> => database.write((store) => store(FILES).clear()).catch(logFailure);

export async function readKeptFile(uuid: string): Promise<File | undefined> {
  try {
    return await answerOf<File | undefined>((await database.begin('readonly')).objectStore(FILES).get(uuid));
  } catch (error) {
    logFailure(error);
    return undefined;
  }
}
