import { ChatStatus } from '#contract/records/chat.ts';
import { getLanguage } from '#pages/base/language.ts';
import { tIn } from '#pages/base/translate.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { PausedNotice } from './PausedNotice.tsx';
import { StatusCard } from './StatusCard.tsx';
import { StatusNotice } from './StatusNotice.tsx';

/** What can stand below a chat. */
export default function StatusCardsDemo() {
  const language = getLanguage();
  return (
    <DemoStates>
      <DemoState name="waits for the user">
        <StatusCard status={ChatStatus.WaitInput} language={language} />
      </DemoState>
      <DemoState name="failed">
        <StatusCard status={ChatStatus.Error} language={language} onClick={() => {}} />
      </DemoState>
      <DemoState name="waits for the browser to be taken over">
        <StatusCard status={ChatStatus.WaitBrowserTakeover} language={language} onClick={() => {}} />
      </DemoState>
      <DemoState name="full">
        <StatusCard status={ChatStatus.Error} text={tIn(language, 'workspace_limit_block')} hiddenBtn />
      </DemoState>
      <DemoState name="stopped">
        <StatusNotice language={language} />
      </DemoState>
      <DemoState name="paused">
        <PausedNotice status={ChatStatus.Paused} />
      </DemoState>
    </DemoStates>
  );
}
