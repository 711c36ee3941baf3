import type { BackendConfig, ChatWebsite, FamilySession } from '#contract/records/chat.ts';
import type { McpAddedServer, McpMarketItem } from '#contract/records/connector.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import type { CronJob } from '#contract/records/schedule.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import type { DomainProvider } from '#contract/records/website-codes.ts';

// A global dialog is open while its request lies in the `global` slice; nobody imports a dialog to open it.

export const SettingsSection = {
  General: 'general',
  Account: 'account',
  Schedule: 'schedule',
  Desktop: 'desktop',
} as const;
export type SettingsSection = (typeof SettingsSection)[keyof typeof SettingsSection];

export const DeleteConfirmType = {
  Chat: 'chat',
  Website: 'website',
  Domain: 'domain',
  ChatSession: 'chat_session',
  Expert: 'expert',
} as const;
export type DeleteConfirmType = (typeof DeleteConfirmType)[keyof typeof DeleteConfirmType];

export const SubAgentModalType = { Create: 'create', Edit: 'edit', Manage: 'manage', Delete: 'delete' } as const;
export type SubAgentModalType = (typeof SubAgentModalType)[keyof typeof SubAgentModalType];

export const SubAgentModalSource = { ExpertDraft: 'expert_draft', Home: 'home' } as const;
export type SubAgentModalSource = (typeof SubAgentModalSource)[keyof typeof SubAgentModalSource];

export const McpActionType = { Add: 'add', Edit: 'edit', Delete: 'delete' } as const;
export type McpActionType = (typeof McpActionType)[keyof typeof McpActionType];

export const SupabaseModalScope = { User: 'user', Chat: 'chat' } as const;
export type SupabaseModalScope = (typeof SupabaseModalScope)[keyof typeof SupabaseModalScope];

export const EditRevertType = { Edit: 'edit', Revert: 'revert' } as const;
export type EditRevertType = (typeof EditRevertType)[keyof typeof EditRevertType];

export interface DeleteConfirmRequest {
  visible: boolean;
  type: DeleteConfirmType;
  chat_id?: number;
  website_id?: number;
  domain?: string;
  domain_type?: DomainProvider;
  chatSession?: FamilySession;
  expert_id?: number;
  expert_name?: string;
  isCronChat?: boolean;
  isCronChatSession?: boolean;
  onConfirm?: () => void;
}

export interface WebsiteSettingRequest {
  visible?: boolean;
  website?: ChatWebsite;
  /** True while a domain is still connecting: until then only connected domains are shown. */
  needPoll?: boolean;
  loading?: boolean;
}

export interface EditRevertRequest {
  visible: boolean;
  type: EditRevertType;
  msg_id: number;
  chat_id: number;
  editContent?: string;
  message?: ChatMessage;
  isFirst?: boolean;
}

export interface SecretRequest {
  visible: boolean;
  disabled?: boolean;
  /** Its tool call names the secrets. */
  message?: ChatMessage;
  allRequired?: boolean;
  skipSendMessage?: boolean;
  expertId?: number;
  initialValues?: Record<string, string>;
}

export interface SupabaseRequest {
  visible: boolean;
  type: SupabaseModalScope;
  disabled?: boolean;
  expertId?: number;
  onConfigured?: (config: Record<string, unknown>) => void;
}

export interface ProjectSettingRequest {
  visible: boolean;
  instructions?: string;
  backendConfig?: BackendConfig;
}

export interface ScheduleEditRequest {
  visible: boolean;
  job?: CronJob;
  onSuccess?: (job: CronJob) => void;
}

export interface SubAgentRequest {
  visible: boolean;
  type: SubAgentModalType;
  subAgent?: SubAgent;
  from?: SubAgentModalSource;
}

/** The connector that the connector dialogs work on: an added one, an offered one, or one being described. */
export type SelectedMcp = McpAddedServer | Partial<McpMarketItem>;

/** Each record is absent while its dialog is closed. */
export interface DialogRequests {
  settingsModal?: { visible: boolean; type: SettingsSection };
  deleteConfirmModal?: DeleteConfirmRequest;
  connectCustomDomainModal?: { visible: boolean; chat_id?: number; website?: ChatWebsite };
  websiteSettingModal?: WebsiteSettingRequest;
  publishToGalleryModal?: { visible: boolean; chat_id?: number };
  remixConfirmModal?: { visible: boolean; gallery_id?: number };
  supabaseModal?: SupabaseRequest;
  editRevertModal?: EditRevertRequest;
  secretModal?: SecretRequest;
  notificationModal?: { visible: boolean; message?: string };
  scheduleEditModal?: ScheduleEditRequest;
  projectSettingModal?: ProjectSettingRequest;
  subAgentModal?: SubAgentRequest;
  expertDetailModal?: { visible: boolean; expertId?: number };
  experienceExpertModal?: { visible: boolean; expertId: number };
  /** The file whose download waits for the choice. */
  downloadWatermarkModal: { visible: boolean; filePath: string };
  showCaseListModal: boolean;
  showCaseModal: boolean;
  mcpModalVisible: boolean;
  mcpExtensionModalVisible: boolean;
  mcpCustomizeModalVisible: boolean;
  mcpManageModalVisible: boolean;
  /** What the connector editor does with `selectedMcp`. */
  actionType?: McpActionType;
  selectedMcp?: SelectedMcp;
}

/** A global dialog, by the field of the store that opens it. */
export type DialogName =
  | Exclude<keyof DialogRequests, 'actionType' | 'selectedMcp'>
  | 'showLoginModal'
  | 'showLogoutModal'
  | 'showTeamKickoutModal'
  | 'confirmRedirectExternalLinkModalInfo'
  | 'cmdPermissionModalInfo'
  | 'inviteSuccess'
  | 'switchWorkspace'
  | 'searchModalVisible';
