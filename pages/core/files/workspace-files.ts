// Small jobs on files of this machine that belong to no tool call. They never throw: null says that a job failed.

/** The next numbered folder below the given one; it is not made here. */
export async function nextWorkspaceDir(base: string): Promise<string> {
  try {
    const { items } = await fileToolAPI.list({ path: base, recursive: false, for_user: true });
    const numbers = items.filter(({ name, is_directory }) => is_directory && /^\d+$/.test(name));
    return `${base}/${Math.max(0, ...numbers.map(({ name }) => Number(name))) + 1}`;
  } catch (error) {
    console.error('Failed to get next workspace dir:', error);
    return `${base}/1`;
  }
}

/** Writes a text below the user's working folder and answers its path. */
export async function saveTextToWorkspace(text: string, name: string, subfolder?: string): Promise<string | null> {
  try {
    const { workingDirectory } = await desktopAPI.getDesktopConfig();
    if (!workingDirectory) throw new Error('Workspace directory not found');
    const path = [workingDirectory, subfolder, name].filter(Boolean).join('/');
    const answer = await fileToolAPI.write({ file_path: path, content: text, encoding: 'utf-8', create_dir: true });
    if (!answer.success) throw new Error(answer.error);
    return path;
  } catch (error) {
    console.error('Failed to save text to workspace:', error);
    return null;
  }
}

/** Moves a file into a folder, where it must not exist yet, and answers its new path. */
export async function moveFileToDirectory(sourcePath: string, folder: string): Promise<string | null> {
  const name = sourcePath.split(/[\\/]/).at(-1);
  if (!name) {
    console.error('Invalid source file path:', sourcePath);
    return null;
  }
  try {
    const target = `${folder}/${name}`.replaceAll('\\', '/');
    const answer = await fileToolAPI.move({ source_path: sourcePath, target_path: target, overwrite: false });
    if (!answer.success) throw new Error(answer.error);
    return target;
  } catch (error) {
    console.error('Failed to move file:', error);
    return null;
  }
}
