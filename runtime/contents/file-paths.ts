import type { Session } from '../browser/devtools.ts';
import type { PathQuestion } from '../pages/watch-files.ts';

/** Tells a page's preload world where the files that it has been given lie on this machine. */
export async function findFilePaths(page: Session, contextId: number, { id, count }: PathQuestion) {
  const paths = await Promise.all(
    Array.from({ length: count }, async (_, index) => {
      const expression = `filesInQuestion.get(${id})[${index}]`;
      const { result } = await page.send('Runtime.evaluate', { expression, contextId });
      const { path } = await page.send('DOM.getFileInfo', { objectId: result.objectId });
      return path as string;
    }),
  );
  await page.run(`receivePaths(${id}, ${JSON.stringify(paths)})`, { contextId });
}
