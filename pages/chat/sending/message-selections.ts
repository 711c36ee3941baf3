import type { PickedElement } from '#contract/frames/picked-element.ts';
import type { SendMessageRequest } from '#contract/records/chat.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import type { AppState } from '#pages/core/store/state.ts';

type Selections = Partial<SendMessageRequest>;

/** Experts that were deleted. The service goes on naming them with their chats until a message frees these. */
export const goneExperts = new Set<number>();

/** What the user chose for a message beside its text and files, as the request names it. */
export function messageSelections(state: AppState, chatId: number | undefined): Selections {
  const { mcp, models, subAgent } = state;
  const { expert_ids, expert_usage_mode, ...others } = chatId ? ofChat(state, chatId) : ofComingChat(state);
  return {
    selected_mcp_tools: mcp.selectedMcps,
    model_option: models.selectedModel,
    ...others,
    ...(expert_ids?.length
      ? { expert_ids, expert_usage_mode }
      : { sub_agent_ids: subAgent.selectedSubAgents.map(({ id }) => id) }),
    // An empty list frees a chat from an expert that is gone.
    ...(chatId && expert_ids?.length === 0 && { expert_ids, expert_usage_mode }),
  };
}

/** The settings of a chat lie with the service: a message changes none of them. */
function ofChat({ history }: AppState, chatId: number): Selections {
  const { expert_ids: named, expert_usage_mode: mode, parent_chat_id } = history.chatHistoryMap[chatId] ?? {};
  const expert_ids = named?.filter((id) => !goneExperts.has(id));
  const expert_usage_mode = expert_ids?.length === named?.length ? mode : ExpertUsageMode.None;
  // A chat that stands alone is its own parent.
  return { expert_ids, expert_usage_mode, parent_chat_id: parent_chat_id === chatId ? undefined : parent_chat_id };
}

/** With experts no sub-agents go along. */
export function selectedExperts(state: AppState, chatId: number): Selections {
  const { expert_ids, expert_usage_mode } = ofChat(state, chatId);
  return expert_ids?.length ? { expert_ids, expert_usage_mode, sub_agent_ids: undefined } : {};
}

/** The message that begins a chat brings what was chosen for it. */
function ofComingChat({ expert, projectDraft }: AppState): Selections {
  const { instructions, backendConfig } = projectDraft;
  const project = backendConfig?.supabase_config;
  const supabase_config = project?.project_id ? project : (expert.chatSupabaseConfig ?? undefined);
  return {
    expert_ids: expert.chatExpertIds,
    expert_usage_mode: expert.chatExpertUsageMode,
    instructions_text: instructions,
    backend_config: backendConfig || supabase_config ? { ...backendConfig, supabase_config } : undefined,
  };
}

export const describeElement = ({ attributes, tagName }: PickedElement): string =>
  JSON.stringify({ ...attributes, tag_name: tagName });
