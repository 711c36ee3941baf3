// Numeric codes and keys shared with the service. Records are not checked against them: a newer service may send more.

export const ChatStatus = {
  Generating: 1,
  Finished: 2,
  WaitInput: 3,
  Error: 4,
  WaitBrowserTakeover: 5,
  WaitSupabaseAuth: 7,
  StoppedByBrowserTakeover: 8,
  Paused: 9,
} as const;
export type ChatStatus = (typeof ChatStatus)[keyof typeof ChatStatus];

/** The desktop pages always work with AgentLab. */
export const ChatType = {
  Agent: 0,
  Chat: 1,
  AgentLab: 2,
} as const;
export type ChatType = (typeof ChatType)[keyof typeof ChatType];

export const MessageType = {
  User: 1,
  Agent: 2,
  File: 3,
  System: 4,
  UserStopAgent: 5,
  AgentRecover: 6,
  FileUserNotify: 7,
  Remix: 8,
  FileUserNotifySidebar: 9,
  AgentMessageChunk: 10,
  ContinueWithAgent: 11,
  UserSelection: 12,
} as const;
export type MessageType = (typeof MessageType)[keyof typeof MessageType];

export const ChatLanguage = {
  Chinese: 1,
  English: 2,
} as const;
export type ChatLanguage = (typeof ChatLanguage)[keyof typeof ChatLanguage];

export const ModelType = {
  Auto: 0,
  Standard: 400,
  Fast: 401,
  Deep: 402,
} as const;
export type ModelType = (typeof ModelType)[keyof typeof ModelType];

export const AgentRole = {
  MainAgent: 1,
  SubAgent: 2,
} as const;
export type AgentRole = (typeof AgentRole)[keyof typeof AgentRole];

/** Why a chat waits for the user. */
export const StopBizType = {
  HumanInput: 0,
  GetApiKey: 1,
  SupabaseAuth: 2,
  GetSensitiveParams: 3,
  BrowserAgentSensitiveScene: 4,
} as const;
export type StopBizType = (typeof StopBizType)[keyof typeof StopBizType];

export const ModerationStatus = {
  Pass: 0,
  Block: 1,
  FirstBlock: 2,
} as const;
export type ModerationStatus = (typeof ModerationStatus)[keyof typeof ModerationStatus];

/** WARNING warns, BLOCKED stops sending. */
export const ContextStatus = {
  NORMAL: 0,
  WARNING: 1,
  BLOCKED: 2,
} as const;
export type ContextStatus = (typeof ContextStatus)[keyof typeof ContextStatus];

/** Critical warns, Full stops sending. */
export const StorageStatus = {
  Available: 1,
  Critical: 2,
  Full: 3,
} as const;
export type StorageStatus = (typeof StorageStatus)[keyof typeof StorageStatus];

export const StorageType = {
  Default: 0,
  Nas: 1,
} as const;
export type StorageType = (typeof StorageType)[keyof typeof StorageType];

export const WorkspaceStorageMode = {
  Web: 0,
  Desktop: 1,
} as const;
export type WorkspaceStorageMode = (typeof WorkspaceStorageMode)[keyof typeof WorkspaceStorageMode];

export const AttachmentType = {
  Image: 1,
  Doc: 2,
} as const;
export type AttachmentType = (typeof AttachmentType)[keyof typeof AttachmentType];

export const AgentEventType = {
  AgentStatus: 1,
  AgentMessage: 2,
  AgentError: 3,
  AgentNotify: 4,
  AgentMessageChunk: 5,
} as const;
export type AgentEventType = (typeof AgentEventType)[keyof typeof AgentEventType];

export const AgentNotifyType = {
  WebsitePublish: 1,
  PPTExport: 2,
  DeleteChunkMessage: 3,
  StorageStatus: 4,
  DeployWebsite: 5,
  ContextStatus: 6,
  DataHotUpdate: 7,
  DesktopExection: 8,
  FileUpload: 9,
  FileDownload: 10,
  Deploy: 11,
  RequestFileZipDownload: 12,
} as const;
export type AgentNotifyType = (typeof AgentNotifyType)[keyof typeof AgentNotifyType];

export const ToolCallStatus = {
  Start: 1,
  Finished: 2,
  Failed: 3,
} as const;
export type ToolCallStatus = (typeof ToolCallStatus)[keyof typeof ToolCallStatus];

export const ToolType = {
  AppendFile: 1,
  ExtractContentFromWebsites: 2,
  BrowserUse: 3,
  Deploy: 4,
  InitReactProject: 5,
  ListWorkspace: 6,
  FileGrepSearch: 7,
  FileFindByName: 8,
  AskHuman: 9,
  GetDataSourceDesc: 10,
  Bash: 11,
  StrReplaceEditor: 12,
  StartProcess: 13,
  StopProcess: 14,
  GetProcessOutput: 15,
  ReadFile: 16,
  ReadMultipleFiles: 17,
  FileStrReplace: 18,
  BatchSearchGoogle: 19,
  UseTerminal: 20,
  View: 21,
  StrReplace: 22,
  Create: 23,
  Append: 24,
  Insert: 25,
  UndoEdit: 26,
  TaskDone: 27,
  Think: 28,
  WriteFile: 29,
  WriteMultipleFiles: 30,
  ExtractContent: 31,
  ReadImages: 32,
  ReadImgUrls: 33,
  UnderstandImages: 34,
  ReadAudios: 35,
  UnderstandAudios: 36,
  Reflect: 37,
  GetApiKey: 38,
  VideosRead: 39,
  VideosUnderstand: 40,
  GetMcpToolDesc: 41,
  ImageGenerate: 42,
  ImageReverseSearch: 43,
  BatchImageSearch: 44,
  DownloadFile: 45,
  ExtractPdf: 46,
  WaitForLastCommand: 47,
  ExtractPdfsKeyInfo: 48,
  ExtractPdfsFullContent: 49,
  GenImages: 50,
  DownloadFiles: 51,
  PPTGen: 52,
  PPTExport: 53,
  GetSecrets: 54,
  SupabaseAuth: 55,
  BackendDeploy: 56,
  CreateTable: 57,
  GetVoiceList: 58,
  BatchTextToAudio: 59,
  GetLinkedUrls: 60,
  FileConvert: 61,
  GithubSearchRepo: 62,
  GetGithubFileContent: 63,
  GetGithubRepoReadme: 64,
  HtmlGen: 65,
  CreateMCPProject: 66,
  BatchTextToVideo: 67,
  BatchImageToVideo: 68,
  ListMcpTools: 69,
  RunMcpTool: 70,
  AptInstall: 71,
  AptRemove: 72,
  AskAgent: 73,
  GetCodeExample: 74,
  AskForSupabaseAuth: 75,
  LintFiles: 76,
  BatchDeployEdgeFunctions: 77,
  BatchCreateTables: 78,
  CreateBucket: 79,
  GetSupabaseKeys: 80,
  GetSupabaseServiceRoleKey: 81,
  ListTables: 82,
  ApplyMigration: 83,
  ExecuteSql: 84,
  GetLogs: 85,
  GenerateTypescriptTypes: 86,
  ExtractCurrentPageContent: 87,
  CreateTestAccount: 88,
  Navigate: 89,
  BatchClickByIndexs: 90,
  BatchInputByIndexs: 91,
  ScrollByPage: 92,
  ScrollElementByIndex: 93,
  BatchDownloadByIndexs: 94,
  BatchUploadByIndexs: 95,
  BatchGetElementInfoByIndexs: 96,
  GetAllTabs: 97,
  SwitchToTab: 98,
  AnalyzePageStateWithVision: 99,
  GetAllInteractiveElements: 100,
  GetPageConsoles: 101,
  SendKeys: 102,
  InitStripeSubscribe: 103,
  TestEdgeFunction: 104,
  MessageToAgent: 105,
  TodoWrite: 106,
  TodoRead: 107,
  TodoUpdate: 108,
  MultiStrReplace: 109,
  SourcesAdd: 110,
  SourcesList: 111,
  ImagesList: 112,
  TakeScreenshot: 113,
  EditImage: 114,
  WebDesigner: 115,
  RenderMermaid: 116,
  LoadToolkit: 117,
  CCBash: 118,
  CCBashOutput: 119,
  CCKillShell: 120,
  CCRead: 121,
  CCWrite: 122,
  CCEdit: 123,
  CCMultiEdit: 124,
  CCGlob: 125,
  CCGrep: 126,
  PPTDesigner: 127,
  PPTStyleGuide: 128,
  WebStyleGuide: 129,
  ImageSynthesize: 130,
  BuildWebSite: 200,
  Coder: 201,
  DeepResearch: 202,
  Executor: 203,
  ExecuteTasks: 204,
  PlanMaker: 205,
  ReportWriter: 206,
  Researcher: 207,
  BuildPPTAgent: 208,
  BuildMCPAgent: 209,
  ToolPlannerAgent: 210,
  ToolDeveloperAgent: 211,
  BrowserAgent: 212,
  BrowserTestAgent: 213,
  DeepResearchTasks: 214,
  TasksExecutorAgent: 215,
  MessageToUser: 216,
  WebExtraction: 217,
  ViewMemory: 218,
  CreateMemory: 219,
  DeleteMemory: 220,
  InsertMemory: 221,
  RenameMemory: 222,
  StrReplaceMemory: 223,
  HtmlPptAgent: 224,
  ProcessImages: 226,
  DeepThinking: 227,
  ToolAskForRefreshSupabaseToken: 300,
  DontDisplayToolCall: 9997,
  DisplayOnlyToolCall: 9998,
  NameBasedToolType: 9999,
  PPTGenBatch: 100001,
} as const;
export type ToolType = (typeof ToolType)[keyof typeof ToolType];

/** Tabs of the panel beside the chat. */
export const StudioTab = {
  default: 'default',
  selected: 'selected',
  file: 'file',
  files: 'files',
  workspace: 'workspace',
  htmlViewer: 'htmlViewer',
  searcSourceList: 'searcSourceList',
  browserView: 'browserView',
  previewFile: 'previewFile',
} as const;
export type StudioTab = (typeof StudioTab)[keyof typeof StudioTab];

export const SideBarKey = {
  NewTask: 'newTask',
  Gallery: 'gallery',
  Chat: 'chat',
  Search: 'search',
  Agents: 'agents',
} as const;
export type SideBarKey = (typeof SideBarKey)[keyof typeof SideBarKey];

export const HistoryDateGroup = {
  Today: 1,
  Yesterday: 2,
  LastWeek: 3,
  Normal: 4,
} as const;
export type HistoryDateGroup = (typeof HistoryDateGroup)[keyof typeof HistoryDateGroup];

/** The panel tabs that a chat of each type starts with. */
export const DEFAULT_STUDIO_TABS = {
  [ChatType.Chat]: [StudioTab.default],
  [ChatType.Agent]: [StudioTab.default, StudioTab.workspace],
} as const;
