import type { BackendConfig, SendMessageRequest } from '#contract/records/chat.ts';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** What the user chose for a message beside its text and files, as the request names it. */
export function messageSelections(state: AppState, chatId: number | undefined): Partial<SendMessageRequest> {
  const { history, mcp, models, subAgent, expert, global, editMode } = state;
  const { chatExpertIds, chatExpertUsageMode } = expert;
  const chat = history.chatHistoryMap[chatId ?? 0];
  // A chat that stands alone is its own parent.
  const isSession = chat?.parent_chat_id !== chatId;
  return {
    selected_mcp_tools: mcp.selectedMcps,
    model_option: models.selectedModel,
    instructions_text: global.projectSettingsDraft?.instructions,
    backend_config: projectSettings(state, chat?.backend_config),
    website_selection: editMode.clickedNode ? describeElement(editMode.clickedNode) : undefined,
    parent_chat_id: isSession ? chat?.parent_chat_id : undefined,
    ...(chatExpertIds.length > 0
      ? { expert_ids: chatExpertIds, expert_usage_mode: chatExpertUsageMode }
      : { sub_agent_ids: subAgent.selectedSubAgents.map(({ id }) => id) }),
  };
}

/** The chat's settings with what was chosen since; nothing when nothing was. */
function projectSettings({ global, expert }: AppState, ofChat: BackendConfig = {}): BackendConfig | undefined {
  const chosen = global.projectSettingsDraft?.backendConfig;
  const database = expert.chatSupabaseConfig;
  if (!chosen && !database) return undefined;
  return { ...ofChat, ...(database && { supabase_config: database }), ...chosen };
}

const describeElement = ({ attributes, tagName }: PickedElement) =>
  JSON.stringify({ ...attributes, tag_name: tagName });
