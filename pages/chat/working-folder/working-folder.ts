import type { SendMessageRequest } from '#contract/records/chat.ts';
import { nextWorkspaceDir } from '#pages/core/files/workspace-files.ts';

type WorkingFolder = Pick<SendMessageRequest, 'workspace_dir' | 'workspace_dir_should_append_chat_id'>;

/** The folder that the user picked, else the next numbered one in the configured working directory. */
export async function workingFolderOfNewChat(pickedFolder: string | undefined): Promise<WorkingFolder> {
  if (pickedFolder) return { workspace_dir: pickedFolder };
  const { workingDirectory } = await desktopAPI.getDesktopConfig();
  if (!workingDirectory) return {};
  return { workspace_dir: await nextWorkspaceDir(workingDirectory), workspace_dir_should_append_chat_id: true };
}
