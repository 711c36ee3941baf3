import { useState } from 'react';
import { Provider } from 'react-redux';
import { SubAgentType, ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { MagicCreateSubAgent } from './MagicCreateSubAgent.tsx';
import { SubAgentCard } from './SubAgentCard.tsx';
import { SubAgentCreateEditModal } from './SubAgentCreateEditModal.tsx';
import styles from './SubAgentManager.module.css';
import { SubAgentSelectorItem } from './SubAgentSelectorItem.tsx';

const reviewer: SubAgent = {
  id: 1,
  type: SubAgentType.Custom,
  name: 'Reviewer',
  description: 'Reads contracts clause by clause, and says which ones a careful person would not sign as they stand',
  system_prompt: 'Read every clause. Quote what is unusual.',
  tool_groups: [ToolGroupType.File, ToolGroupType.WebFetch],
  selected_mcps: ['orbisk_google_maps', 'contracts'],
};
const researcher: SubAgent = { id: 2, type: SubAgentType.BuildIn, name: 'Researcher', description: 'Finds sources' };

function openStore() {
  Object.assign(globalThis, { desktopPlatform: { platform: 'linux', edition: 'global' } });
  return keepStore(buildStore(pageReducers));
}

const nothing = () => {};
const magic = { sentence: '', setSentence: nothing, isCreating: false, create: () => Promise.resolve(false) };

export default function SubAgentsDemo() {
  const [store] = useState(openStore);
  const states = {
    'of the user': (
      <ul className={styles.list}>
        <SubAgentCard subAgent={reviewer} />
      </ul>
    ),
    'built in': (
      <ul className={styles.list}>
        <SubAgentCard subAgent={researcher} />
      </ul>
    ),
    'in the menu, on': <SubAgentSelectorItem subAgent={reviewer} isOn isDisabled={false} />,
    'in the menu, always on': <SubAgentSelectorItem subAgent={researcher} isOn isDisabled />,
    'from a sentence': <MagicCreateSubAgent magic={magic} />,
    'being made': (
      <MagicCreateSubAgent magic={{ ...magic, sentence: 'An agent that counts boats', isCreating: true }} />
    ),
    'a new one': <SubAgentCreateEditModal onClose={nothing} />,
    'to be changed': <SubAgentCreateEditModal initialData={reviewer} onClose={nothing} />,
  };
  return (
    <Provider store={store}>
      <DemoStates>
        {Object.entries(states).map(([name, view]) => (
          <DemoState key={name} name={name}>
            <div style={{ position: 'relative', width: name.includes('menu') ? 220 : 600, minHeight: 64 }}>{view}</div>
          </DemoState>
        ))}
      </DemoStates>
    </Provider>
  );
}
