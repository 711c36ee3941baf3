import type { TransferFileMeta } from '#contract/bridge/file.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { chatObject } from '../store/object-store.ts';
import { plain } from './markdown.ts';
import { inChatFolder } from './machine-scripts.ts';
import { transferFiles } from './on-machine.ts';
import type { Script } from './scripts.ts';
import { StepFailure, type Step, type Turn } from './turn.ts';

/** A folder may be written with a separator at its end. */
export const baseName = (path: string) => path.split(/[/\\]/).findLast(Boolean) ?? path;

/** A step that moves files; what could not be moved is told, and ends the script. */
export async function moveStep(
  turn: Turn,
  step: Step,
  move: () => Promise<TransferFileMeta[]>,
): Promise<TransferFileMeta[]> {
  try {
    return await turn.step(step, async () => {
      const files = await move();
      if (!files.length || files.some(({ success }) => !success)) throw new StepFailure({ files });
      return files;
    });
  } catch (error) {
    if (!(error instanceof StepFailure)) throw error;
    const { files } = error.result as { files: TransferFileMeta[] };
    const reasons = files.map(
      ({ file_path: path, err_msg: reason }) => `- **${plain(baseName(path))}**: ${reason ?? '?'}`,
    );
    await turn.say(`${turn.inLanguage('This could not be moved:', '以下文件传输失败：')}\n\n${reasons.join('\n')}`);
    return [];
  }
}

export const takeFileOfUser: Script = async (turn, tools, path = '') => {
  const wanted = [{ file_path: inChatFolder(turn, path) }];
  const step = { name: 'read_file', type: ToolType.ReadFile, args: { file_path: path } };
  const [file] = await moveStep(turn, step, () => transferFiles(turn, tools, 'FileUpload', wanted));
  const object = file?.cdn_url && tools.objects.get(file.cdn_url);
  if (!object) return;
  const name = baseName(path);
  tools.objects.put(chatObject(turn.chatId, name), object.content, object.type);
  await turn.say(
    turn.inLanguage(
      `I have **${plain(name)}** now, ${object.content.length} bytes.`,
      `已收到 **${plain(name)}**，共 ${object.content.length} 字节。`,
    ),
  );
  turn.deliver([{ file: { file_name: name, file_url: `${tools.storageOrigin()}/${file.cdn_url}` } }]);
};

export const sendFiles: Script = async (turn, tools) => {
  const text = turn.inLanguage('Low tide 06:12\nHigh tide 12:31\n', '低潮 06:12\n高潮 12:31\n');
  const single = `downloads/${turn.chatId}/tides.txt`;
  const archive = `downloads/${turn.chatId}/photos.zip`;
  const { default: JSZip } = await import('jszip');
  const zip = new JSZip()
    .file('harbour/readme.txt', text)
    .file('harbour/log.csv', 'time,height\n06:12,0.4\n12:31,3.8\n');
  tools.objects.put(single, Buffer.from(text), 'text/plain; charset=utf-8');
  tools.objects.put(archive, await zip.generateAsync({ type: 'uint8array' }), 'application/zip');

  // One file by its address, one by its key in the object storage: the client must know both.
  const files = [
    { file_path: 'tides.txt', cdn_url: `${tools.storageOrigin()}/${single}` },
    { file_path: 'tides-copy.txt', cdn_url: single },
  ];
  const step = { name: 'download_files', type: ToolType.DownloadFiles, args: { files } };
  const sent = await moveStep(turn, step, () => transferFiles(turn, tools, 'FileDownload', files));
  if (!sent.length) return;
  const folders = [{ file_path: 'photos', cdn_url: archive }];
  const unpackStep = { name: 'download_files', type: ToolType.DownloadFiles, args: { files: folders } };
  const unpacked = await moveStep(turn, unpackStep, () =>
    transferFiles(turn, tools, 'RequestFileZipDownload', folders, { clear_dirs: [] }),
  );
  if (!unpacked.length) return;
  const places = [...sent, ...unpacked].map(({ file_path: path }) => `- \`${path}\``).join('\n');
  await turn.say(`${turn.inLanguage('These are on your machine now:', '以下文件已保存到你的电脑：')}\n\n${places}`);
};
