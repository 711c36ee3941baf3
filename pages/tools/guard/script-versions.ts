/** Names scripts together with when they were written: under its old name another text would run. */
export async function readScriptVersions(scripts: Iterable<string>): Promise<string[]> {
  const versions = [...scripts].map(async (path) => {
    const { info } = await fileToolAPI.stat({ file_path: path });
    // A folder changes with every file that comes or goes.
    return info.is_file && info.modified_at ? `${path} ${new Date(info.modified_at).toISOString()}` : [];
  });
  return (await Promise.all(versions)).flat();
}
