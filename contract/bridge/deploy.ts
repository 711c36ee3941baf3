import { operation } from './table.ts';

export interface DeployResult {
  success: boolean;
  message: string;
  /** The packed archive. */
  filePath?: string;
  error?: string;
}

export const deployBridge = {
  deploy: operation<(targetPath: string, workspaceDir?: string) => DeployResult>('deploy:deploy'),
};
