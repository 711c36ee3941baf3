import type { BrowserViewState } from '#contract/bridge/browser.ts';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import type { AgentConfig, ChatSceneTab } from '#contract/records/agent-config.ts';
import type {
  FamilySession,
  ModelOption,
  SelectedSubAgent,
  ServiceChat,
  AgentRole,
  ChatStatus,
  ChatType,
} from '#contract/records/chat.ts';
import type { SideBarKey } from '#pages/core/store/side-bar-key.ts';
import type { StudioTab } from '#pages/core/store/studio-tabs.ts';
import type { McpAddedServer, McpMarketItem, McpTeamServer } from '#contract/records/connector.ts';
import type { ExpertSortType, ExpertUsageMode } from '#contract/records/expert-codes.ts';
import type { Expert, ExpertInstanceData } from '#contract/records/expert.ts';
import type { ChatMessage, ChatMessageChunk, MessageAttachment, SearchItem } from '#contract/records/message.ts';
import type { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { BuiltInToolGroup, SubAgent } from '#contract/records/sub-agent.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import type { UserExtraInfo } from '#contract/records/user.ts';
import type { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { Workspace, WorkspaceDetail, WorkspaceMember } from '#contract/records/workspace.ts';
import type { Question } from '#pages/tools/permissions/question.ts';
import type { DialogRequests } from './dialog-requests.ts';

/** Everything that a page keeps while it lives, by its owner; each page has its own. */
export interface AppState {
  user: UserState;
  global: GlobalState;
  upload: UploadState;
  history: HistoryState;
  input: InputState;
  replay: ReplayState;
  editMode: EditModeState;
  desktop: DesktopState;
  workspace: WorkspaceState;
  stream: StreamState;
  subAgent: SubAgentState;
  mcp: McpState;
  models: ModelsState;
  browser: BrowserState;
  expert: ExpertState;
}

/** Slices of higher floors: `app/` hands their reducers to the store when the page starts. */
export type SuppliedSlice = 'history' | 'stream' | 'browser';

export interface UserState {
  /** The anonymous id while nobody is signed in. */
  userID: string;
  realUserID: string;
  userName: string;
  userMail: string;
  webAvatar: string;
  createTime?: number;
  deviceID: string;
  isLogin: boolean;
  showLoginModal: boolean;
  showLogoutModal: boolean;
  workspaces: Workspace[];
  userExtraInfo: UserExtraInfo | null;
  /** Whether a chat uses the project, by project id. */
  supabaseProjectUsedStatus: Record<string, boolean>;
  subUserName: string;
  subUserAvatar: string;
  subUserSocialMediaUrl: string;
  /** The user was removed from the current team workspace. */
  showTeamKickoutModal: boolean;
}

export interface WorkspaceState {
  /** Joined members and pending invitations. */
  currentWorkspaceMembers: WorkspaceMember[];
  workspaceDetail?: WorkspaceDetail;
  /** True until the first detail has come, or there is none to come. */
  isWorkspaceDetailLoading: boolean;
  actionModalInfo?: WorkspaceActionModalInfo;
}
export interface WorkspaceActionModalInfo {
  type:
    | 'invite_member'
    | 'invite_success'
    | 'change_role'
    | 'leave_workspace'
    | 'cancel_invitation'
    | 'remove_member'
    | 'switch_workspace'
    | 'select_workspace';
  actionMember?: WorkspaceMember;
  targetRole?: WorkspaceRole;
  inviteWorkspaceName?: string;
  inviteWorkspaceId?: string;
  onSwitchWorkspaceConfirm?: () => void;
}

/** The page's frame: sidebar, studio panel, and the request of every global dialog. */
export interface GlobalState extends DialogRequests {
  isMobile: boolean;
  isShare: boolean;
  lang: 'en' | 'zh';
  menuCollapsed: boolean;
  sideBarSelectedKey: SideBarKey;
  /** What has begun (`config`) or finished (`sidebar`) loading since the page started. */
  inited: { config: boolean; sidebar: boolean };
  searchModalVisible: boolean;
  hasActiveModal: boolean;
  isEditingMessage: boolean;
  isAgentBusy: boolean;
  needFlashTitle: boolean;
  agentConfig?: AgentConfig;
  tooltipHasShowed: Record<string, boolean>;
  selectedChatScene?: { tab: ChatSceneTab; prompt: string };
  /** Chats that are followed although they are not open. */
  monitoredChatIds: number[];
  input: { isCanStopReply: boolean };

  isStudioOpen: boolean;
  isMobileStudioZoom: boolean;
  studioTabs: StudioTab[];
  studioSelectedKey?: StudioTab;
  /** Percent of the content area. */
  layout: { studioContainerWidth: number };
  previewFile?: PreviewFile;
  htmlViewer: HtmlViewerState;
  searcSourceList: SearchItem[];
  codeHighlight?: CodeHighlight;
  deliverAssetsMatchedWebsiteIds: number[];

  pptExportLoading: boolean;
  pptExportPdfLoading: boolean;
  pptSaveLoading: boolean;
  pptSavedWebsiteId: number | null;
  mediaWatermarkEnabled: boolean;
}
export interface PreviewFile {
  file_name?: string;
  file_url?: string;
  file_path?: string;
  file_text?: string;
}
export interface HtmlViewerState {
  msg_id?: number;
  /** Which HTML block of the message. */
  idx?: number;
  /** The viewer may open itself for the next HTML answer. */
  autoplay?: boolean;
}
/** A line of a workspace file to jump to, or a deliverable to show. */
export interface CodeHighlight {
  chatId?: number;
  filePath: string;
  lineNumber?: number;
  matchText?: string;
  fileList?: string[];
  deliverAssetsFileType?: 'image' | 'video' | 'music' | 'text' | 'web';
}

export const UploadStatus = { UPLOADING: 'uploading', DONE: 'done', RETRY: 'retry' } as const;
export type UploadStatus = (typeof UploadStatus)[keyof typeof UploadStatus];

/** The files attached in the composer. */
export interface UploadState {
  files: UploadFileInfo[];
  uploadStatusInfo: Record<string, UploadStatusEntry>;
}
export interface UploadFileInfo {
  uuid: string;
  fileName: string;
  file?: File;
  realFile?: File;
  fileUrl?: string;
  file_size?: number;
  /** The extension, in lower case. */
  file_type?: string;
  upload_type?: string;
  height?: number;
  width?: number;
  localPath?: string;
  isTempFile?: boolean;
  fileID?: string;
  ossPath?: string;
}
export interface UploadStatusEntry {
  /** Percent. */
  progress: number;
  status: UploadStatus;
}

export const InputMode = { UNABLE: 'unable', CAN_SEND: 'canSend', REPLYING: 'replying' } as const;
export type InputMode = (typeof InputMode)[keyof typeof InputMode];

export interface InputState {
  inputMode: InputMode;
  softKeyboardOpen: boolean;
  /** The message list scrolls it into view. */
  latestUserMessageId: number | null;
}

export interface ReplayState {
  isReplayMode: boolean;
  isAutoReplay: boolean;
  currentReplayMessage?: ChatMessage;
}

/** Edit modes of a website shown in the studio panel. */
export interface EditModeState {
  webEditModeOpen: boolean;
  codeEditModeOpen: boolean;
  clickedNode: PickedElement | null;
}

export interface DesktopState {
  isMaximized: boolean;
  isFullScreen: boolean;
  /** Working folder of the open chat. */
  workspaceDir?: string;
  /** Picked for the next new chat. */
  userSelectedWorkspaceDir?: string;
  /** By chat id. */
  workspaceDirMap: Record<string, string>;
  cmdPermissionModalVisible: boolean;
  cmdPermissionModalInfo?: CmdPermissionModalInfo;
  confirmRedirectExternalLinkModalInfo?: { visible: true; url: string };
}
export interface CmdPermissionModalInfo extends Question {
  /** An answer counts for this question only. */
  requestId: number;
  chatId: number;
}

/** One chat as the service has it, with what this page adds. */
export interface ChatRecord extends ServiceChat {
  brief_messages?: ChatMessage[];
  is_remix?: boolean;
  messagesNextCursor?: string;
  messagesHasMore?: boolean;
  isLoadingMoreMessages?: boolean;
  isContinueLoading?: boolean;
}

export const FinalDisplayType = { FinalReport: 'final_report', DeployUrl: 'deploy_url' } as const;
export type FinalDisplayType = (typeof FinalDisplayType)[keyof typeof FinalDisplayType];

export interface FinalDisplayItem extends Partial<MessageAttachment> {
  type: FinalDisplayType;
  file_url: string;
  file_name: string;
  text?: string;
}
/** The deliverable that the studio panel shows of a finished task. */
export interface FinalDisplay {
  url: string;
  fileName: string;
  text: string;
  type: FinalDisplayType;
  list: FinalDisplayItem[];
}

/** The user's chats and the open one. */
export interface HistoryState {
  currentChatId: number | null;
  /** The chat that the user asked for last, until it is open. */
  openingChatId: number | null;
  currentPodIp: string | null;
  chatType: ChatType;
  /** Language of the texts inside the open chat. */
  language: 'en' | 'zh-Hans';
  chatHistoryMap: Record<number, ChatRecord>;
  chatMessageHistory: ChatMessage[];
  selectedChatMessage: ChatMessage | null;
  chatHistoryHasMore: boolean;
  chatHistoryNextPageId?: string;
  /** Unread runs of scheduled chats, by parent chat. */
  chatHistoryUnRead: Record<number, FamilySession[]>;
  readChatIds: Record<string, boolean>;
  currentChatTabList: FamilySession[];
  loading: {
    selectChat: boolean;
    initShareChat: boolean;
    loadingMoreChatHistory: boolean;
    sendMessage: boolean;
    initExpertDraftMessages: boolean;
  };
  error: { initChatList: boolean; initChatDetail: boolean; takeOverBrowser: boolean; chatModerationStatus: boolean };
  finalDisplay: FinalDisplay | null;
  isTakeOver: boolean;
  latestMessage: ChatMessage | null;
}

/** Messages that are being typed out, by chat and message. */
export interface StreamState {
  streamMessages: Record<number, Record<number, StreamMessage>>;
  typewriterStatus: Record<number, Record<number, TypewriterStatus>>;
}
export interface StreamMessage {
  msg_id: number;
  parent_msg_id?: number;
  tool_call?: ToolCall;
  timestamp: number;
  search_results?: Record<string, SearchItem>;
  /** Shown so far. */
  msg_content: string;
  /** Received so far. */
  target_content: string;
  /** What a tool call with a text for the user types; else the same as `target_content`. */
  combined_content: string;
  /** The received text from which the shown one was cut last. */
  read_content: string;
  is_special_tool_call: boolean;
  should_show_tool_call: boolean;
  is_streaming: boolean;
  chunk_finish: boolean;
  is_content_finished: boolean;
  is_typing: boolean;
}
export interface TypewriterStatus {
  is_typing_content: boolean;
  content_display_index: number;
}

export interface SubAgentState {
  subAgents: Record<SubAgentType, SubAgent[]>;
  pagination: Record<SubAgentType, { nextPageIndexId?: string; hasMore: boolean }>;
  buildInToolGroups: BuiltInToolGroup[];
  /** By type; absent until the groups have been fetched. */
  buildInToolGroupsMap?: ToolGroupMap;
  /** Switched on for the next message. */
  selectedSubAgents: SelectedSubAgent[];
  /** Known with their system prompt. */
  detailCachedIds: number[];
  /** Requests whose answers still count; a change of workspace forgets them. */
  openRequests: string[];
  loading: Record<SubAgentOperation, boolean>;
  error: Partial<Record<SubAgentOperation, unknown>>;
}
export type SubAgentOperation = 'list' | 'detail' | 'create' | 'update' | 'delete' | 'toolGroups';
export type ToolGroupMap = Record<number, BuiltInToolGroup>;

export const McpTab = { Market: 'market', TeamMarket: 'team_market', Added: 'added' } as const;
export type McpTab = (typeof McpTab)[keyof typeof McpTab];

/** Connectors. */
export interface McpState {
  mcpMarketList: McpMarketItem[];
  mcpAddedServers: McpAddedServer[];
  mcpTeamMarketList: McpTeamServer[];
  mcpActiveTab: McpTab;
  /** By server name. */
  mcpMap: Record<string, McpMarketItem | McpAddedServer>;
  /** Server names, or the key of the custom entry alone. */
  selectedMcps: string[];
  /** Built-in connectors found signed in. */
  mcpAdded: string[];
  loading: Record<McpList, boolean>;
  error: Record<McpList, boolean>;
}
export type McpList = 'mcpMarket' | 'mcpAdded' | 'mcpTeamMarket';

export interface ModelsState {
  modelsMap: ModelsMap;
  selectedModel: ModelOption;
}
export interface ModelsMap {
  [AgentRole.MainAgent]: Record<ChatType, ModelOption[]>;
  [AgentRole.SubAgent]: ModelOption[];
}

/** The agent's browser as this page knows it. */
export interface BrowserState {
  viewState: Partial<BrowserViewState>;
  isBrowserViewReady: boolean;
  executingToolCallId: string | null;
  executionStatus: 'executing' | 'completed' | null;
  pendingResumeUrl: string | null;
}

export const ExpertTab = { MyExperts: 'my_experts', ExpertStore: 'expert_store' } as const;
export type ExpertTab = (typeof ExpertTab)[keyof typeof ExpertTab];

export interface ExpertState {
  experts: Record<ExpertTab, Expert[]>;
  pagination: Record<ExpertTab, ExpertPagination>;
  activeTab: ExpertTab;
  sortType: ExpertSortType;
  /** Newest pin first. */
  pinnedExperts: Expert[];
  selectedExpert: Expert | null;
  detailPanelOpen: boolean;
  /** Whether an expert needs this machine, by id. */
  expertDesktopMap: Record<number, boolean>;

  // The expert that the chat being composed or shown is bound to.
  chatExpertIds: number[];
  chatExpertUsageMode: ExpertUsageMode;
  chatExpertInfo: { name?: string; icon_url?: string } | null;
  chatSupabaseConfig: Record<string, unknown> | null;

  // The two live chats of the expert builder.
  draftChatId: number | null;
  draftChat: ServiceChat | null;
  draftExpert: Expert | null;
  draftInstanceData: ExpertInstanceData | null;
  draftMessages: ChatMessage[];
  draftStreamMessages: Record<number, ChatMessageChunk>;
  draftChatStatus: ChatStatus | null;
  previewChatId: number | null;
  previewMessages: ChatMessage[];
  previewStreamMessages: Record<number, ChatMessageChunk>;
  previewChatStatus: ChatStatus | null;

  loading: Record<ExpertOperation | 'loadMore', boolean>;
  error: Partial<Record<ExpertOperation, unknown>>;
}
export interface ExpertPagination {
  nextToken?: string;
  hasMore: boolean;
}
export type ExpertOperation =
  | 'list'
  | 'copy'
  | 'delete'
  | 'pin'
  | 'createDraft'
  | 'pinnedList'
  | 'draftMessages'
  | 'draftExpert';
