import type { BashExecuteResult } from '#contract/bridge/bash.ts';
import type {
  FileEditResult,
  FileGlobResult,
  FileGrepResult,
  FileReadResult,
  FileWriteResult,
} from '#contract/bridge/file.ts';
import { BASH_TOOL_NAMES, FILE_TOOL_NAMES } from '#contract/tools.ts';
import { block, plain } from './markdown.ts';
import { callLocalTool, type LocalAnswer } from './on-machine.ts';
import type { Script } from './scripts.ts';
import type { Turn } from './turn.ts';

/** A path as the user wrote it, in the chat's folder unless it is a whole one. */
export function inChatFolder({ feed, chatId }: Turn, path: string): string {
  const folder = feed.chats.find(chatId)?.workspace_dir;
  return folder && !/^([/~\\]|[a-z]:)/i.test(path) ? `${folder}/${path}` : path;
}

/** Says what came of a local tool: the text made of its result, or why it failed. */
async function tell<Result>(turn: Turn, answer: LocalAnswer<Result>, text: (result: Result) => string): Promise<void> {
  if ('result' in answer) return turn.say(text(answer.result));
  return turn.say(
    turn.inLanguage(
      `That did not work:\n\n${block(answer.failure)}\n\nNothing else was done. You can change the request and try again.`,
      `没有成功：\n\n${block(answer.failure)}\n\n没有执行其他操作，你可以修改后重试。`,
    ),
  );
}

export const runCommand: Script = async (turn, tools, command = '') => {
  const description = turn.inLanguage('Asked for by the user', '应用户要求');
  const answer = await callLocalTool<BashExecuteResult>(turn, tools, BASH_TOOL_NAMES.EXECUTE[0], {
    command,
    description,
  });
  await tell(turn, answer, ({ stdout, stderr, current_directory: folder }) => {
    const output = [stdout, stderr].filter(Boolean).join('\n');
    return output.trim()
      ? turn.inLanguage(
          `The command ran in \`${folder}\`:\n\n${block(output)}`,
          `命令已在 \`${folder}\` 中运行：\n\n${block(output)}`,
        )
      : turn.inLanguage(
          `The command ran in \`${folder}\` and printed nothing.`,
          `命令已在 \`${folder}\` 中运行，没有输出。`,
        );
  });
};

export const readFileOfUser: Script = async (turn, tools, path = '') => {
  const args = { file_path: inChatFolder(turn, path) };
  const answer = await callLocalTool<FileReadResult>(turn, tools, FILE_TOOL_NAMES.READ[0], args);
  await tell(turn, answer, ({ content, total_lines: lines = 0 }) =>
    turn.inLanguage(
      `**${plain(path)}** has ${lines} lines:\n\n${block(content)}`,
      `**${plain(path)}** 共 ${lines} 行：\n\n${block(content)}`,
    ),
  );
};

export const writeFileOfUser: Script = async (turn, tools, path = '', content = '') => {
  const args = { file_path: inChatFolder(turn, path), content };
  const answer = await callLocalTool<FileWriteResult>(turn, tools, FILE_TOOL_NAMES.WRITE[0], args);
  await tell(turn, answer, ({ bytes_written: bytes }) =>
    turn.inLanguage(`I wrote ${bytes} bytes to **${plain(path)}**.`, `已向 **${plain(path)}** 写入 ${bytes} 字节。`),
  );
};

export const editFileOfUser: Script = async (turn, tools, before = '', after = '', path = '') => {
  const args = { file_path: inChatFolder(turn, path), old_string: before, new_string: after, replace_all: true };
  const answer = await callLocalTool<FileEditResult>(turn, tools, FILE_TOOL_NAMES.EDIT[0], args);
  await tell(turn, answer, ({ replacements = 0 }) =>
    turn.inLanguage(
      `I replaced “${plain(before)}” ${replacements}× in **${plain(path)}**.`,
      `已在 **${plain(path)}** 中替换“${plain(before)}” ${replacements} 处。`,
    ),
  );
};

export const searchFilesOfUser: Script = async (turn, tools, pattern = '') => {
  const args = { pattern, path: inChatFolder(turn, '.'), output_mode: 'content', n: true };
  const answer = await callLocalTool<FileGrepResult>(turn, tools, FILE_TOOL_NAMES.GREP[0], args);
  await tell(turn, answer, ({ matches = [] }) => {
    const found = matches.map(({ file, line, content }) => `${file}:${line}: ${content.trim()}`).join('\n');
    return found
      ? turn.inLanguage(
          `“${plain(pattern)}” stands in ${matches.length} lines:\n\n${block(found)}`,
          `找到 ${matches.length} 行包含“${plain(pattern)}”：\n\n${block(found)}`,
        )
      : turn.inLanguage(`“${plain(pattern)}” stands nowhere in your folder.`, `文件夹中没有找到“${plain(pattern)}”。`);
  });
};

export const listFilesOfUser: Script = async (turn, tools, pattern = '') => {
  const args = { pattern, path: inChatFolder(turn, '.') };
  const answer = await callLocalTool<FileGlobResult>(turn, tools, FILE_TOOL_NAMES.GLOB[0], args);
  await tell(turn, answer, ({ files }) =>
    files.length
      ? turn.inLanguage(
          `${files.length} files match, newest first:\n\n${block(files.join('\n'))}`,
          `匹配到 ${files.length} 个文件，最新的在前：\n\n${block(files.join('\n'))}`,
        )
      : turn.inLanguage(`No file matches \`${pattern}\`.`, `没有匹配 \`${pattern}\` 的文件。`),
  );
};
