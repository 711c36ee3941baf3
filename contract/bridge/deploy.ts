import { operation } from './table.ts';

export interface DeployResult {
  success: boolean;
  message: string;
  /** The packed archive. */
  filePath?: string;
  error?: string;
}

export const deployBridge = {
  /** The build ends when the user stops the chat that wants it. */
  deploy: operation<(targetPath: string, workspaceDir?: string, chatId?: number) => DeployResult>('deploy:deploy'),
};
