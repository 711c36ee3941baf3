import { shallowEqual } from 'react-redux';
import { useAppSelector } from '#pages/core/store/hooks.ts';

// Whole slices, for screens that need much of them.

export const useMcpState = () => useAppSelector(({ mcp }) => mcp);
export const useModelsState = () => useAppSelector(({ models }) => models);
export const useSubAgentState = () => useAppSelector(({ subAgent }) => subAgent);

/** The expert that the chat is bound to, and those at hand. */
export const useChatExpertState = () =>
  useAppSelector(
    ({ expert: { chatExpertIds, chatExpertUsageMode, chatSupabaseConfig, pinnedExperts } }) => ({
      chatExpertIds,
      chatExpertUsageMode,
      chatSupabaseConfig,
      pinnedExperts,
    }),
    shallowEqual,
  );
