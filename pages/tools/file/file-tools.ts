import type { FileAnswer, fileBridge } from '#contract/bridge/file.ts';
import type { FILE_TOOL_NAMES } from '#contract/tools.ts';

export interface FileTool {
  readonly operation: keyof typeof fileBridge;
  /** The arguments that are paths. */
  readonly paths: readonly string[];
  /** Those of them whose link is meant, not what it leads to. */
  readonly linksThemselves?: readonly string[];
  /** A search in the chat's folder unless a path is given. */
  readonly searches?: true;
  /** The argument that is a pattern below the path, and can lead out of it. */
  readonly pattern?: string;
}

const MOVE_PATHS = ['source_path', 'target_path'];

export const FILE_TOOLS: Readonly<Record<keyof typeof FILE_TOOL_NAMES, FileTool>> = {
  READ: { operation: 'read', paths: ['file_path'] },
  WRITE: { operation: 'write', paths: ['file_path'] },
  EDIT: { operation: 'edit', paths: ['file_path'] },
  MULTI_EDIT: { operation: 'multiEdit', paths: ['file_path'] },
  GLOB: { operation: 'glob', paths: ['path'], searches: true, pattern: 'pattern' },
  GREP: { operation: 'grep', paths: ['path'], searches: true },
  LIST: { operation: 'list', paths: ['path'], searches: true, pattern: 'glob' },
  STAT: { operation: 'stat', paths: ['file_path'] },
  DELETE: { operation: 'delete', paths: ['file_path'], linksThemselves: ['file_path'] },
  MOVE: { operation: 'move', paths: MOVE_PATHS, linksThemselves: MOVE_PATHS },
  COPY: { operation: 'copy', paths: MOVE_PATHS },
  TRASH: { operation: 'trash', paths: ['file_path'], linksThemselves: ['file_path'] },
};

/** The arguments travel as the agent wrote them; the shell looks at their types. */
export function callFileTool({ operation }: FileTool, args: object): Promise<FileAnswer> {
  const call = fileToolAPI[operation] as (params: object) => Promise<FileAnswer>;
  return call(args);
}
