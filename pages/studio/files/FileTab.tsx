import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FilePage } from './FilePage.tsx';

/** One file that the user opened, from the chat or from the files of the task. */
export default function FileTab() {
  const file = useAppSelector(({ studio }) => studio.previewFile);
  if (!file?.file_url || !file.file_name) return null;
  const { file_url, file_name } = file;
  return <FilePage file={{ ...file, file_name, file_url }} />;
}
