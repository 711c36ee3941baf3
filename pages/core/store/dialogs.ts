import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { CronJob } from '#contract/records/schedule.ts';
import type { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import type { SettingsSection } from '#pages/account/settings/settings-section.ts';
import type { SelectedMcp } from '#pages/agent-setup/connectors/forms/connector-requests.ts';
import type { DatabaseRequest, SecretRequest } from '#pages/agent-setup/project/access-requests.ts';
import type { SubAgentRequest } from '#pages/agent-setup/sub-agents/sub-agent-request.ts';
import type { CmdPermissionModalInfo } from '#pages/tools/permissions/question.ts';
import type { WebsitePlace } from '#pages/websites/settings/website-place.ts';
import { appStore } from './app-store.ts';
import type { McpTab } from './slices/mcp-slice.ts';
import { leaveTask, leaveWorkspace } from './shared-actions.ts';

/** The dialog needs to know nothing. */
type Nothing = Record<string, never>;

interface ConfirmRequest {
  title: string;
  text: string;
  button?: string;
  /** Another way out, beside the button. */
  other?: { button: string; act: () => void };
  /** Nothing is deleted for good: the button isn't red. */
  isMild?: boolean;
  /** Tells whether it was done; if not, the question stays. */
  act: () => Promise<boolean>;
}

/** What each global dialog is asked with. A dialog is open while its request is here. */
export interface DialogRequests {
  confirm: ConfirmRequest;
  notice: { message: string };
  permission: CmdPermissionModalInfo;
  externalLink: { url: string };
  search: Nothing;
  showCases: Nothing;

  signIn: Nothing;
  settings: { type: SettingsSection };
  /** Changes of a team name it: the user may switch to another one meanwhile. */
  inviteMember: { workspaceId: number };
  inviteSuccess: { inviteWorkspaceName: string; inviteWorkspaceId: number };
  changeRole: { workspaceId: number; actionMember: WorkspaceMember; targetRole: WorkspaceRole };
  leaveTeam: { workspaceId: number; workspaceName: string };
  removedFromTeam: Nothing;

  projectSettings: Nothing;
  secrets: SecretRequest;
  database: DatabaseRequest;
  subAgents: SubAgentRequest;
  connectors: { tab?: McpTab };
  connectorSettings: { connector: SelectedMcp };
  customConnector: { connector?: SelectedMcp };
  manageConnectors: Nothing;
  scheduleEdit: { job: CronJob; onSuccess?: (job: CronJob) => void };

  expertDetail: { expertId: number };
  websiteSettings: WebsitePlace;
  connectDomain: WebsitePlace;
  publish: { chatId: number };
  shareLink: { link: string };
  watermark: Nothing;
}

export type DialogName = keyof DialogRequests;
export type DialogsState = { readonly [Name in DialogName]?: DialogRequests[Name] };

/** What `app/dialogs.tsx` hands to each dialog. */
export interface DialogProps<Name extends DialogName> {
  readonly isOpen: boolean;
  /** The dialog keeps it while it fades out. */
  readonly request: DialogRequests[Name];
  /** Closes this request; one that has come in its place stays. */
  readonly close: () => void;
}

const without = (state: DialogsState, names: readonly DialogName[]): DialogsState =>
  Object.fromEntries(Object.entries(state).filter(([name]) => !names.includes(name as DialogName)));

/** What was typed for one team must not reach another, and what is asked about one is not meant for it. */
const OF_A_WORKSPACE: readonly DialogName[] = [
  'connectors',
  'connectorSettings',
  'customConnector',
  'manageConnectors',
  'confirm',
  'inviteMember',
  'changeRole',
  'leaveTeam',
  'removedFromTeam',
];

export const dialogsSlice = createSlice({
  name: 'dialogs',
  initialState: (): DialogsState => ({}),
  reducers: {
    open: (state, { payload }: PayloadAction<DialogsState>) => ({ ...state, ...payload }),
    close: (state, { payload: name }: PayloadAction<DialogName>) => without(state, [name]),
  },
  extraReducers: (builder) => {
    builder
      .addCase(leaveWorkspace, (state) => without(state, OF_A_WORKSPACE))
      .addCase(leaveTask, (state) => without(state, ['projectSettings', 'database', 'publish']));
  },
});

/** The request may be left out where the dialog needs none. */
type RequestFor<Name extends DialogName> =
  Record<never, never> extends DialogRequests[Name]
    ? [request?: DialogRequests[Name]]
    : [request: DialogRequests[Name]];

// Functions and no actions: whoever opens a dialog, on a screen or behind it, writes one line.

export function openDialog<Name extends DialogName>(name: Name, ...[request]: RequestFor<Name>): void {
  appStore.dispatch(dialogsSlice.actions.open({ [name]: request ?? {} }));
}

export function closeDialog(name: DialogName): void {
  appStore.dispatch(dialogsSlice.actions.close(name));
}

/** Opens a dialog, and answers once its request is gone. */
export function untilClosed<Name extends DialogName>(name: Name, request: DialogRequests[Name]): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  appStore.dispatch(dialogsSlice.actions.open({ [name]: request }));
  const stop = appStore.subscribe(() => {
    if (appStore.getState().dialogs[name] === request) return;
    stop();
    resolve();
  });
  return promise;
}

export async function confirmed(question: Omit<ConfirmRequest, 'act'>): Promise<boolean> {
  let isConfirmed = false;
  const act = () => {
    isConfirmed = true;
    return Promise.resolve(true);
  };
  await untilClosed('confirm', { ...question, act });
  return isConfirmed;
}
