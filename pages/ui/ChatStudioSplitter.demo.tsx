import { useState } from 'react';
import { ChatStudioSplitter } from './ChatStudioSplitter.tsx';

export default function ChatStudioSplitterDemo() {
  const [width, setWidth] = useState(50);
  return (
    <div className="chat-page" style={{ display: 'flex', width: 1000, height: 160 }}>
      <div style={{ width: `${100 - width}%` }}>Chat</div>
      <ChatStudioSplitter studioWidth={width} onStudioWidthChange={setWidth} />
      <div id="kvd-studio" style={{ flex: 1, background: 'var(--bg_default_tertiary)' }}>
        Workspace
      </div>
    </div>
  );
}
