import type { ChatSceneTab } from '#contract/records/agent-config.ts';

/** One prompt of each of the first four scenarios, by turns the first and the second. */
export function suggestedPrompts(scenes: readonly ChatSceneTab[]): readonly string[] {
  return scenes.slice(0, 4).flatMap(({ data }, place) => data?.[place % 2]?.prompt || []);
}
