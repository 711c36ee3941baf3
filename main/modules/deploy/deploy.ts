import { lstat, stat } from 'node:fs/promises';
import { homedir } from 'node:os';
import { isAbsolute, join } from 'node:path';
import type { DeployResult } from '#contract/bridge/deploy.ts';
import { messageOf } from '#main/utils/message-of.ts';
import { buildProject } from './build-project.ts';
import { compressDirectory } from './compress-directory.ts';
import { checkIfSourceDirectory } from './inspect-project.ts';

const BACKEND_PROJECT =
  'This appears to be a backend Node.js project without a build script. It requires a Node.js runtime and cannot be deployed to a static CDN. Please deploy to a server environment (e.g., AWS EC2, Vercel, Heroku) instead.';

const failed = (message: string, error: string): DeployResult => ({ success: false, message, error });

function getTargetFolder(target: string, workspaceDir: string): string {
  if (target.startsWith('~')) return homedir() + target.slice(1);
  return isAbsolute(target) || /^[a-z]:/i.test(target) ? target : join(workspaceDir, target);
}

async function findTargetFault(folder: string): Promise<DeployResult | undefined> {
  try {
    return (await stat(folder)).isDirectory()
      ? undefined
      : failed('Target path is not a directory', 'Path must be a directory');
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException;
    if (code === 'ENOENT') return failed('Target path does not exist', `Path ${folder} not found`);
    if (code === 'EACCES' || code === 'EPERM') return failed('Permission denied', `Cannot access ${folder}`);
    throw error;
  }
}

async function findBuildFault(folder: string): Promise<DeployResult | undefined> {
  const message = 'Build output directory not found';
  // Not through a link, which could lead out of the project.
  const found = await lstat(folder).catch(() => undefined);
  if (!found) return failed(message, `Build completed but output directory ${folder} not found`);
  return found.isDirectory() ? undefined : failed(message, `Expected build output at ${folder}`);
}

async function pack(target: string, workspaceDir?: string, chatId?: number): Promise<DeployResult> {
  const folder = getTargetFolder(target, workspaceDir || join(homedir(), 'Desktop'));
  const fault = await findTargetFault(folder);
  if (fault) return fault;
  const check = await checkIfSourceDirectory(folder);
  console.log('[Deploy] Source check:', check);
  if (check.isSource && !check.buildCommand) {
    return failed('Cannot deploy backend Node.js project to static CDN', BACKEND_PROJECT);
  }
  if (check.buildCommand) {
    const reason = await buildProject(folder, check.buildCommand, chatId);
    if (reason) return failed('Build failed', reason);
  }
  const output = check.distDir ? join(folder, check.distDir) : folder;
  const buildFault = check.distDir ? await findBuildFault(output) : undefined;
  if (buildFault) return buildFault;
  try {
    const filePath = await compressDirectory(output, workspaceDir);
    return { success: true, message: 'Project compressed successfully, ready for upload', filePath };
  } catch (error) {
    return failed('Compression failed', messageOf(error));
  }
}

/** Packs a project's folder for deployment, after building it where it has a build. */
export async function deploy(targetPath: string, workspaceDir?: string, chatId?: number): Promise<DeployResult> {
  console.log('[Deploy] Starting deployment for path:', targetPath);
  console.log('[Deploy] Workspace directory:', workspaceDir);
  try {
    return await pack(targetPath, workspaceDir, chatId);
  } catch (error) {
    console.error('[Deploy] Unexpected error:', error);
    return failed('Deployment failed with unexpected error', messageOf(error));
  }
}
