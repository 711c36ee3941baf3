import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { type ModelOption, AgentRole, ChatType, ModelType } from '#contract/records/chat.ts';
import { accepted } from '../../api/agent-operation.ts';
import { chatApi } from '../../api/chat.ts';
import { createAppThunk } from '../app-thunk.ts';

export interface ModelsState {
  modelsMap: ModelsMap;
  selectedModel: ModelOption;
}

export interface ModelsMap {
  [AgentRole.MainAgent]: Record<ChatType, ModelOption[]>;
  [AgentRole.SubAgent]: ModelOption[];
}

export const AUTO_MODEL: ModelOption = { display_name: 'Auto', model_type: ModelType.Auto };

const initialState: ModelsState = {
  modelsMap: {
    [AgentRole.MainAgent]: { [ChatType.Chat]: [], [ChatType.Agent]: [], [ChatType.AgentLab]: [] },
    [AgentRole.SubAgent]: [],
  },
  selectedModel: AUTO_MODEL,
};

interface AgentScene {
  agent_role: AgentRole;
  chat_type?: ChatType;
}

async function listModels(agent_scene: AgentScene): Promise<ModelOption[] | undefined> {
  const answer = accepted(await chatApi.listModels({ agent_scene }));
  return answer.models;
}

/** Loads the models of the main agent for all types of chat, or none. */
export const initMainAgentModels = createAppThunk('models/initMainAgentModels', 'Failed to fetch models', () => {
  const chatTypes = [ChatType.Chat, ChatType.Agent, ChatType.AgentLab];
  return Promise.all(
    chatTypes.map(async (chat_type) => ({
      chat_type,
      models: await listModels({ agent_role: AgentRole.MainAgent, chat_type }),
    })),
  );
});

export const fetchAvailableModels = createAppThunk(
  'models/fetchAvailableModels',
  'Failed to fetch models',
  async ({ agent_scene }: { agent_scene: AgentScene }) => ({ ...agent_scene, models: await listModels(agent_scene) }),
);

export const modelsSlice = createSlice({
  name: 'models',
  initialState,
  reducers: {
    setSelectedModel(state, { payload }: PayloadAction<ModelOption | null | undefined>) {
      state.selectedModel = payload ?? AUTO_MODEL;
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(initMainAgentModels.fulfilled, ({ modelsMap }, { payload }) => {
        for (const { chat_type, models } of payload) {
          if (models) modelsMap[AgentRole.MainAgent][chat_type] = models;
        }
        modelsMap[AgentRole.SubAgent] = [];
      })
      .addCase(fetchAvailableModels.fulfilled, ({ modelsMap }, { payload }) => {
        if (payload.agent_role === AgentRole.SubAgent) modelsMap[AgentRole.SubAgent] = payload.models ?? [];
      });
  },
});
export const modelsActions = modelsSlice.actions;
