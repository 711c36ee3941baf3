import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useNarrowWindow } from '#pages/ui/use-narrow-window.ts';
import { ChatModeName } from './ChatModeName.tsx';
import { ChatModeSegmented } from './ChatModeSegmented.tsx';
import { ChatModeSelect } from './ChatModeSelect.tsx';
import { SettledChoice } from './ChoiceDropdown.tsx';

/** Chooses the kind of the next task. An open one stays what it is. */
export default function ChatMode() {
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId ?? history.openingChatId));
  const isNarrow = useNarrowWindow();
  if (!hasChat) return isNarrow ? <ChatModeSelect /> : <ChatModeSegmented />;
  return (
    <SettledChoice>
      <ChatModeName />
    </SettledChoice>
  );
}
