import { useEffect, useState } from 'react';
import { isChineseLanguage, getLanguage } from '#pages/base/language.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ChatIdProvider } from '../ChatIdProvider.tsx';
import { demoAnswer } from './demo-answer.ts';
import { MessageMarkdown } from './MessageMarkdown.tsx';

/** An answer at rest, and one that arrives. */
export default function MessageMarkdownDemo() {
  const language = isChineseLanguage(getLanguage()) ? 'zh-Hans' : 'en';
  const text = demoAnswer[language];
  const [length, setLength] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setLength((known) => (known > text.length ? 0 : known + 4)), 20);
    return () => clearInterval(timer);
  }, [text]);
  return (
    <ChatIdProvider chatId={7} language={language} folder="/home/robin/harbour">
      <DemoStates>
        <DemoState name="finished">
          <div style={{ width: 720 }}>
            <MessageMarkdown msg_id={1}>{text}</MessageMarkdown>
          </div>
        </DemoState>
        <DemoState name="arriving">
          <div style={{ width: 400 }}>
            <MessageMarkdown msg_id={2} isStreaming={length < text.length}>
              {text.slice(0, length)}
            </MessageMarkdown>
          </div>
        </DemoState>
      </DemoStates>
    </ChatIdProvider>
  );
}
