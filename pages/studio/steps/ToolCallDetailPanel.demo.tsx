import { useState } from 'react';
import { type ToolCall, ToolCallStatus } from '#contract/records/tool-call.ts';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import { SAMPLE_FAMILIES, toolCallSamples } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import { ToolCallDetailPanel } from './ToolCallDetailPanel.tsx';

/** The size of the smallest panel in which every step must be readable. */
const PANEL = { display: 'flex', width: 432, height: 400 };

const STATES = {
  finished: {},
  running: { tool_call_status: ToolCallStatus.Start, tool_call_result_data: '' },
  failed: {
    tool_call_status: ToolCallStatus.Failed,
    tool_call_result_data: '{"success":false,"error":"The disk is full: nothing was written"}',
  },
  empty: { tool_call_result_data: '' },
} satisfies Record<string, Partial<ToolCall>>;
type State = keyof typeof STATES;

export default function ToolCallDetailPanelDemo() {
  const [family, setFamily] = useState(SAMPLE_FAMILIES[0]);
  const [state, setState] = useState<State>('finished');
  const language = isChineseLanguage(getLanguage()) ? 'zh-Hans' : 'en';
  return (
    <ChatIdProvider chatId={1} folder="/home/robin/harbour">
      <Segmented options={[...SAMPLE_FAMILIES]} value={family} onChange={setFamily} />{' '}
      <Segmented options={Object.keys(STATES) as State[]} value={state} onChange={setState} />
      <DemoStates>
        {toolCallSamples(location.origin, family && [family]).map(({ tool, call }) => {
          const data = readToolCall({ ...call, ...STATES[state] });
          return (
            data && (
              <DemoState key={`${call.tool_call_id} ${state}`} name={tool}>
                <div style={PANEL}>
                  <ToolCallDetailPanel data={data} language={language} isDefaultTab={false} />
                </div>
              </DemoState>
            )
          );
        })}
      </DemoStates>
    </ChatIdProvider>
  );
}
