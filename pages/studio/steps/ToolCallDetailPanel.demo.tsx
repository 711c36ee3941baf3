import { useState } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { Segmented } from '#pages/ui/Segmented.tsx';
import { SAMPLE_FAMILIES, toolCallSamples } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import { ToolCallDetailPanel } from './ToolCallDetailPanel.tsx';

/** The size of the smallest panel in which every step must be readable. */
const PANEL = { width: 432, height: 400 };

export default function ToolCallDetailPanelDemo() {
  const [family, setFamily] = useState(SAMPLE_FAMILIES[0]);
  const language = isChineseLanguage(getLanguage()) ? 'zh-Hans' : 'en';
  return (
    <>
      <Segmented options={[...SAMPLE_FAMILIES]} value={family} onChange={setFamily} />
      <DemoStates>
        {toolCallSamples(location.origin, family && [family]).map(({ tool, call }) => {
          const data = readToolCall(call);
          return (
            data && (
              <DemoState key={call.tool_call_id} name={tool}>
                <div style={PANEL}>
                  <ToolCallDetailPanel data={data} language={language} isDefaultTab={false} />
                </div>
              </DemoState>
            )
          );
        })}
      </DemoStates>
    </>
  );
}
