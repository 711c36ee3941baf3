import type { Executors } from '#pages/session/executors.ts';

const loadFileEvents = () => import('./file/execute-file-events.ts');

/** What this folder does for the agent. Each part is fetched with the first call that needs it. */
export const toolExecutors: Partial<Executors> = {
  executeBashTool: async (chatId, call) => (await import('./bash/execute-bash-tool.ts')).executeBashTool(chatId, call),
  executeFileTool: async (chatId, call) => (await import('./file/execute-file-tool.ts')).executeFileTool(chatId, call),
  executeFileUpload: async (chatId, event) => (await loadFileEvents()).executeFileUpload(chatId, event),
  executeFileDownload: async (chatId, event) => (await loadFileEvents()).executeFileDownload(chatId, event),
  executeRequestFileZipDownload: async (chatId, event) =>
    (await loadFileEvents()).executeRequestFileZipDownload(chatId, event),
  executeDeployTool: async (chatId, event) =>
    (await import('./deploy/execute-deploy-tool.ts')).executeDeployTool(chatId, event),
};
