import { useMemo } from 'react';
import type { ChatSceneTab } from '#contract/records/agent-config.ts';
import { useAppSelector } from './store/hooks.ts';

/** The scenarios that the start screen offers. Those for schedules have a page of their own. */
export function useHomeScenes(): readonly ChatSceneTab[] {
  const scenes = useAppSelector(({ global }) => global.agentConfig?.desktop_chat_scene_tabs_config?.[global.lang]);
  return useMemo(() => (scenes ?? []).filter(({ type }) => type !== 'schedule'), [scenes]);
}
